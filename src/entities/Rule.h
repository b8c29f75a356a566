#pragma once

#include <compare>
#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "entities/Property.h"
#include "entities/Signal.h"
#include "foundation/Link.h"

namespace kelpo {

// Converts the result of a rule's getter to the plain type that listeners get: a property to its value, a
// link to its pointer.
template <typename T>
struct PlainOf {
  using Type = T;
  static Type From(const T& value) { return value; }
};
template <std::derived_from<PropertyBase> T>
  requires requires { typename T::Plain; }
struct PlainOf<T> {
  using Type = typename T::Plain;
  static Type From(const T& property) { return property(); }
};
template <typename T>
struct PlainOf<Link<T>> {
  using Type = T*;
  static Type From(const Link<T>& link) { return link; }
};
template <std::derived_from<SignalBase> T>
struct PlainOf<T> {
  using Type = const SignalBase*;
  static Type From(const T& signal) { return signal.Origin(); }
};

// A named function that computes a value from one entity. All worlds of the process share it.
class Rule {
 public:
  using Getter = void (*)();
  using Evaluator = Value (*)(Getter, const Entity&);

  // Returns the rule of that name. Another getter under the same name is an error. The getter must not
  // capture anything, as the rule outlives the world that first asks for it.
  template <typename TEntity, typename TResult>
  static const Rule& Activate(std::string_view name, TResult (*getter)(const TEntity&)) {
    return Activate(name, typeid(TEntity), reinterpret_cast<Getter>(getter), &Evaluate<TEntity, TResult>,
                    &IsA<TEntity>, Value(typename PlainOf<TResult>::Type{}));
  }

  const std::string Name;
  const Value Default;  // the value if the getter follows a null link

  bool Accepts(const Entity& entity) const { return _accepts(entity); }
  Value ValueFor(const Entity& entity) const;

  // Rules run in the order of their listeners' names, then of their numbers.
  friend std::strong_ordering operator<=>(const Rule& a, const Rule& b);

 private:
  Rule(std::string_view name, Getter getter, Evaluator evaluator, bool (*accepts)(const Entity&),
       Value defaultValue);

  static const Rule& Activate(std::string_view name, const std::type_info& forType, Getter getter,
                              Evaluator evaluator, bool (*accepts)(const Entity&), Value defaultValue);

  template <typename TEntity, typename TResult>
  static Value Evaluate(Getter getter, const Entity& entity) {
    const auto typed = reinterpret_cast<TResult (*)(const TEntity&)>(getter);
    return Value(PlainOf<TResult>::From(typed(static_cast<const TEntity&>(entity))));
  }
  template <typename TEntity>
  static bool IsA(const Entity& entity) {
    if constexpr (std::is_same_v<TEntity, Entity>) {
      return true;
    } else {
      return dynamic_cast<const TEntity*>(&entity) != nullptr;
    }
  }

  std::string_view _listener;  // part of Name, which is "Rule_<listener>_<number>"
  int _number = 0;
  Getter _getter;
  Evaluator _evaluator;
  bool (*_accepts)(const Entity&);
};

}  // namespace kelpo
