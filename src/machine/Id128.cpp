#include "machine/Id128.h"

#include <fmt/format.h>
#include <openssl/sha.h>

#include <algorithm>
#include <cctype>
#include <charconv>

namespace kelpo {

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

Id128 Id128::Of(std::span<const std::byte> content) {
  unsigned char sum[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const unsigned char*>(content.data()), content.size(), sum);
  const auto number = [&sum](int first) {
    std::uint64_t value = 0;
    for (int i = 0; i < 8; ++i) value = value << 8 | sum[first + i];
    return value;
  };
  return {number(0), number(8)};
}

std::string Id128::ToString() const { return fmt::format("{:016x}{:016x}", High, Low); }

}  // namespace kelpo
