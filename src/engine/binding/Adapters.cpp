#include "engine/binding/Adapters.h"

#include <fmt/format.h>

#include <map>
#include <stdexcept>

#include "foundation/Color.h"

namespace kelpo {

namespace {

using Conversion = std::function<Value(const Value&, std::string_view)>;

std::string_view Option(std::string_view options, int index) {
  while (index-- > 0) options.remove_prefix(std::min(options.find(' '), options.size() - 1) + 1);
  return options.substr(0, options.find(' '));
}

Color ColorOf(std::string_view text) {
  const unsigned bits = static_cast<unsigned>(std::stoul(std::string(text.substr(1)), nullptr, 16));
  const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  return {part(16), part(8), part(0), 1};
}

std::map<std::string, Conversion, std::less<>>& All() {
  static std::map<std::string, Conversion, std::less<>> all;
  return all;
}

const bool areThere = [] {
  Adapters::Add<bool, bool>("BoolInversion", [](const bool& value, std::string_view) { return !value; });
  Adapters::Add<bool, Color>("BoolToColor", [](const bool& value, std::string_view options) {
    return ColorOf(Option(options, value ? 0 : 1));
  });
  Adapters::Add<bool, std::string>("BoolToString", [](const bool& value, std::string_view options) {
    return std::string(Option(options, value ? 0 : 1));
  });
  Adapters::Add<int, std::string>("IntToString",
                                  [](const int& value, std::string_view) { return std::to_string(value); });
  return true;
}();

}  // namespace

void Adapters::Add(const std::string& name, Conversion convert) { All().emplace(name, std::move(convert)); }

bool Adapters::Has(std::string_view adapter) { return All().contains(adapter.substr(0, adapter.find(' '))); }

Value Adapters::Convert(std::string_view adapter, const Value& value) {
  if (adapter.empty()) return value;
  const auto name = adapter.substr(0, adapter.find(' '));
  const auto found = All().find(name);
  if (found == All().end()) throw std::runtime_error("Adapter " + std::string(name) + " was not found!");
  return found->second(value, adapter.substr(std::min(name.size() + 1, adapter.size())));
}

}  // namespace kelpo
