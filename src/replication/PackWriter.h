#pragma once

#include <cmath>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

// Writes the values that a match replicates, as MessagePack. Integers take their shortest form.
class PackWriter {
 public:
  void Clear() { _bytes.clear(); }
  std::span<const std::uint8_t> Bytes() const { return _bytes; }

  void WriteNil() { Put(0xc0); }
  void WriteBool(bool value) { Put(value ? 0xc3 : 0xc2); }
  void WriteInt(std::int64_t value) {
    if (value >= -32 && value <= 127) [[likely]] {
      Put(std::uint8_t(value));
    } else {
      WriteLongInt(value);
    }
  }
  // Writes the float as whole hundredths, or as their largest number if there are too many. All replicated
  // floats are written by this function.
  void WriteFloat(float value);
  // The value as the other side reads it. Code that must agree with it to the last bit uses this value.
  static float AsRead(float value) { return std::nearbyint(value * 100) * 0.01f; }
  static Vector2 AsRead(Vector2 value) { return {AsRead(value.x), AsRead(value.y)}; }
  void WriteText(std::string_view text);
  void WriteArray(std::size_t count) {
    if (count < 16) [[likely]] {
      Put(std::uint8_t(0x90 + count));
    } else {
      WriteLongArray(count);
    }
  }

 private:
  void Put(std::uint8_t byte) { _bytes.push_back(byte); }
  void Put(std::uint8_t code, std::uint64_t value, int size);
  void WriteLongInt(std::int64_t value);
  void WriteLongArray(std::size_t count);

  std::vector<std::uint8_t> _bytes;
};

}  // namespace kelpo
