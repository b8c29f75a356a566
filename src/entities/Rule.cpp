#include "entities/Rule.h"

#include <charconv>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <tuple>
#include <typeindex>
#include <utility>

namespace kelpo {

const Rule& Rule::Activate(std::string_view name, const std::type_info& forType, Getter getter,
                           Evaluator evaluator, bool (*accepts)(const Entity&), Value defaultValue) {
  static std::mutex mutex;
  static std::map<std::pair<std::type_index, std::string>, std::unique_ptr<Rule>> rules;

  const std::lock_guard lock(mutex);
  std::unique_ptr<Rule>& rule = rules[{forType, std::string(name)}];
  if (rule == nullptr) rule.reset(new Rule(name, getter, evaluator, accepts, std::move(defaultValue)));
  if (rule->_getter != getter) throw std::logic_error("Different rules have the name " + rule->Name + ".");
  return *rule;
}

Rule::Rule(std::string_view name, Getter getter, Evaluator evaluator, bool (*accepts)(const Entity&),
           Value defaultValue)
    : Name(name),
      Default(std::move(defaultValue)),
      _getter(getter),
      _evaluator(evaluator),
      _accepts(accepts) {
  const std::string_view text = Name;
  const std::size_t number = text.rfind('_');
  _listener = text.substr(0, number);
  if (number != text.npos) std::from_chars(text.data() + number + 1, text.data() + text.size(), _number);
}

Value Rule::ValueFor(const Entity& entity) const {
  try {
    return _evaluator(_getter, entity);
  } catch (const NullReference&) {
    return Default;
  }
}

std::strong_ordering operator<=>(const Rule& a, const Rule& b) {
  return std::tie(a._listener, a._number) <=> std::tie(b._listener, b._number);
}

}  // namespace kelpo
