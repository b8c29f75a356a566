#pragma once

#include <cstddef>
#include <cstdint>
#include <limits>
#include <span>
#include <stdexcept>
#include <string>

namespace kelpo {

// Bytes from the other side that aren't what they should be.
class BadPacket : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Reads what PackWriter writes, and every other form of the same value. Nothing is read past the end, and no
// count is believed that the rest of the bytes couldn't hold.
class PackReader {
 public:
  explicit PackReader(std::span<const std::uint8_t> bytes = {}) : _bytes(bytes) {}

  std::size_t Position() const { return _position; }
  std::size_t Size() const { return _bytes.size(); }
  bool IsAtEnd() const { return _position == _bytes.size(); }

  // Passes over a nil, if one is next.
  bool TryReadNil();
  bool ReadBool();
  template <typename T = std::int32_t>
  T ReadInt() {
    return T(ReadIntBetween(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }
  // A whole number is hundredths, a float is itself.
  float ReadFloat();
  std::string ReadText();
  std::size_t ReadArray();
  // Passes over one value, whatever it is.
  void Skip();

 private:
  std::uint8_t Peek() const;
  std::uint64_t Take(std::size_t size);
  std::int64_t ReadIntBetween(std::int64_t lowest, std::int64_t highest);
  std::size_t CheckedCount(std::uint64_t count) const;
  [[noreturn]] static void Fail(std::uint8_t code, const char* expected);

  std::span<const std::uint8_t> _bytes;
  std::size_t _position = 0;
};

}  // namespace kelpo
