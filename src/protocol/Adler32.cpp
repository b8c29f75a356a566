#include "protocol/Adler32.h"

#include <algorithm>

namespace kelpo {

// By definition, the second sum is the total of the first sum after every byte. Here each byte is multiplied
// by the number of times that it occurs in that total, so that the compiler can vectorize the loop.
std::uint32_t ComputeAdler32(std::span<const std::uint8_t> data, std::uint32_t initial) {
  constexpr std::uint32_t Base = 65521;

  std::uint32_t first = initial & 0xFFFF;
  std::uint32_t second = initial >> 16;
  while (!data.empty()) {
    const auto block = data.first(std::min<std::size_t>(data.size(), 256));
    const int count = static_cast<int>(block.size());
    int sum = 0;
    int sumOfSums = 0;
    for (int i = 0; i < count; ++i) {
      sum += block[i];
      sumOfSums += static_cast<std::int16_t>(count - i) * block[i];
    }
    second = (second + count * first + sumOfSums) % Base;
    first = (first + sum) % Base;
    data = data.subspan(block.size());
  }
  return first | second << 16;
}

}  // namespace kelpo
