#include "protocol/Adler32.h"

#include <algorithm>

namespace kelpo {

std::uint32_t ComputeAdler32(std::span<const std::uint8_t> data, std::uint32_t initial) {
  constexpr std::uint32_t Base = 65521;
  constexpr std::size_t MaxBlock = 5552;  // so many bytes can't make the sums overflow

  std::uint32_t low = initial & 0xFFFF;
  std::uint32_t high = initial >> 16;
  while (!data.empty()) {
    const auto block = data.first(std::min(data.size(), MaxBlock));
    for (const std::uint8_t byte : block) {
      low += byte;
      high += low;
    }
    low %= Base;
    high %= Base;
    data = data.subspan(block.size());
  }
  return low | high << 16;
}

}  // namespace kelpo
