#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace kelpo {

// Two digits a byte, nothing between them.
std::string ToHexString(std::span<const std::uint8_t> bytes, bool isUppercase = false);

}  // namespace kelpo
