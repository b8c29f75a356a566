#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace kelpo {

// Converts hexadecimal digits such as "27 01" to bytes. Ignores spaces.
inline std::vector<std::uint8_t> BytesOf(std::string_view hex) {
  std::vector<std::uint8_t> bytes;
  int digits = 0;
  for (const char c : hex) {
    if (c == ' ') continue;
    const int digit = c <= '9' ? c - '0' : (c | 0x20) - 'a' + 10;
    if (digits++ % 2 == 0) bytes.push_back(0);
    bytes.back() = static_cast<std::uint8_t>(bytes.back() << 4 | digit);
  }
  return bytes;
}

}  // namespace kelpo
