#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace kelpo {

// A number of 128 bits that names something: a file by its content, a sound by its event.
struct Id128 {
  std::uint64_t High = 0;
  std::uint64_t Low = 0;

  // 32 hexadecimal digits, with or without the dashes and braces of a GUID.
  static std::optional<Id128> Parse(std::string_view text);

  // The first half of the SHA-256 hash, so different contents have different ids.
  static Id128 Of(std::span<const std::byte> content);
  static Id128 Of(std::string_view text) { return Of(std::as_bytes(std::span(text))); }

  std::string ToString() const;  // 32 digits

  friend auto operator<=>(const Id128&, const Id128&) = default;
};

}  // namespace kelpo
