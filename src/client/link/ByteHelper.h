#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <cstdint>
#include <span>
#include <string>

namespace kelpo {

// Bytes for people to read: "01-ab-ff".
inline std::string ToNiceString(std::span<const std::uint8_t> bytes) {
  return fmt::format("{:02x}", fmt::join(bytes, "-"));
}

}  // namespace kelpo
