#pragma once

#include <cstdint>
#include <span>

namespace kelpo {

// The checksum of RFC 1950, going on from an earlier one.
std::uint32_t ComputeAdler32(std::span<const std::uint8_t> data, std::uint32_t initial = 1);

}  // namespace kelpo
