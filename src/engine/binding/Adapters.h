#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "foundation/Value.h"

namespace kelpo {

// Changes values on their way between a view model and a widget, by name: "BoolToString on off".
class Adapters {
 public:
  // The first one of a name stays.
  template <typename TIn, typename TOut>
  static void Add(const std::string& name, TOut (*convert)(const TIn&, std::string_view options)) {
    Add(name, [convert](const Value& value, std::string_view options) -> Value {
      return convert(value.As<TIn>(), options);
    });
  }

  static bool Has(std::string_view adapter);
  static Value Convert(std::string_view adapter, const Value& value);  // as it is, when none is named

 private:
  static void Add(const std::string& name, std::function<Value(const Value&, std::string_view)> convert);
};

}  // namespace kelpo
