#include "replication/PackWriter.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace kelpo {

void PackWriter::WriteFloat(float value) {
  const float hundredths = std::nearbyint(value * 100);
  constexpr float Largest = 0x1.fffffep30f;  // the last float before 2^31
  WriteInt(std::isnan(hundredths) ? 0 : std::int32_t(std::clamp(hundredths, -0x1p31f, Largest)));
}

void PackWriter::WriteText(std::string_view text) {
  const std::size_t size = text.size();
  if (size < 32) {
    Put(std::uint8_t(0xa0 + size));
  } else if (size <= 0xff) {
    Put(0xd9, size, 1);
  } else if (size <= 0xffff) {
    Put(0xda, size, 2);
  } else {
    Put(0xdb, size, 4);
  }
  _bytes.insert(_bytes.end(), text.begin(), text.end());
}

void PackWriter::Put(std::uint8_t code, std::uint64_t value, int size) {
  Put(code);
  for (int shift = 8 * (size - 1); shift >= 0; shift -= 8) Put(std::uint8_t(value >> shift));
}

void PackWriter::WriteLongInt(std::int64_t value) {
  const auto bits = std::uint64_t(value);
  if (value >= 0) {
    if (value <= 0xff) return Put(0xcc, bits, 1);
    if (value <= 0xffff) return Put(0xcd, bits, 2);
    return value <= 0xffffffff ? Put(0xce, bits, 4) : Put(0xcf, bits, 8);
  }
  if (value >= std::numeric_limits<std::int8_t>::min()) return Put(0xd0, bits, 1);
  if (value >= std::numeric_limits<std::int16_t>::min()) return Put(0xd1, bits, 2);
  return value >= std::numeric_limits<std::int32_t>::min() ? Put(0xd2, bits, 4) : Put(0xd3, bits, 8);
}

void PackWriter::WriteLongArray(std::size_t count) {
  if (count <= 0xffff) {
    Put(0xdc, count, 2);
  } else {
    Put(0xdd, count, 4);
  }
}

}  // namespace kelpo
