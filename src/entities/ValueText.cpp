#include "entities/ValueText.h"

#include <fmt/format.h>

#include "entities/Entity.h"
#include "foundation/Rect.h"
#include "foundation/TimeSpan.h"
#include "foundation/TypeName.h"

namespace kelpo {
namespace {

// Escapes line breaks: a log line must stay one line.
std::string Print(const std::string& text) {
  const std::string quoted = fmt::format("{:?}", text);
  return quoted.substr(1, quoted.size() - 2);
}

template <typename T>
std::string Print(const T& value) {
  if constexpr (requires { value.ToString(); }) {
    return value.ToString();
  } else {
    return fmt::format("{}", value);
  }
}

template <typename... T>
bool TryText(const Value& value, std::string& text) {
  return ((value.Is<T>() && (text = Print(value.As<T>()), true)) || ...);
}

}  // namespace

std::string TextOf(const Value& value) {
  if (value.IsEmpty()) return "null";
  if (Entity* const* entity = value.If<Entity*>()) return *entity == nullptr ? "null" : (*entity)->ToString();
  if (const TimeSpan* span = value.If<TimeSpan>()) return fmt::format("{}ms", double(span->count()) / 10'000);

  std::string text;
  if (TryText<bool, int, float, std::string, std::int8_t, std::uint8_t, std::int64_t, double, Vector2, Rect>(
          value, text))
    return text;
  return TypeName(value.Type());
}

}  // namespace kelpo
