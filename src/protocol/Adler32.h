#pragma once

#include <cstdint>
#include <span>

namespace kelpo {

// The Adler-32 checksum (RFC 1950). For data in several pieces, `initial` is the checksum of those before.
std::uint32_t ComputeAdler32(std::span<const std::uint8_t> data, std::uint32_t initial = 1);

}  // namespace kelpo
