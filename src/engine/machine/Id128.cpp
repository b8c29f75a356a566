#include "engine/machine/Id128.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <charconv>

namespace kelpo {

namespace {

// FNV-1a.
std::uint64_t Hash(std::string_view text, std::uint64_t hash) {
  for (const char letter : text) hash = (hash ^ static_cast<unsigned char>(letter)) * 0x100000001b3;
  return hash;
}

}  // namespace

std::optional<Id128> Id128::Parse(std::string_view text) {
  if (text.starts_with('{') && text.ends_with('}')) text = text.substr(1, text.size() - 2);
  std::string digits(text);
  if (digits.size() == 36) std::erase(digits, '-');
  const auto isDigit = [](unsigned char letter) { return std::isxdigit(letter) != 0; };
  if (digits.size() != 32 || !std::all_of(digits.begin(), digits.end(), isDigit)) return std::nullopt;

  Id128 id;
  std::from_chars(digits.data(), digits.data() + 16, id.High, 16);
  std::from_chars(digits.data() + 16, digits.data() + 32, id.Low, 16);
  return id;
}

Id128 Id128::Of(std::string_view anyText) {
  return {Hash(anyText, 0xcbf29ce484222325), Hash(anyText, 0x84222325cbf29ce4)};
}

std::string Id128::ToString() const { return fmt::format("{:016x}{:016x}", High, Low); }

}  // namespace kelpo
