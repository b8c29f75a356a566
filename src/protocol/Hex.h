#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace kelpo {

// Two digits per byte, without separators.
std::string ToHexString(std::span<const std::uint8_t> bytes, bool isUppercase = false);

}  // namespace kelpo
