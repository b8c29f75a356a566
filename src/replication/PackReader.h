#pragma once

#include <cstddef>
#include <cstdint>
#include <limits>
#include <span>
#include <stdexcept>
#include <string>

namespace kelpo {

// Thrown for invalid bytes from the other side.
class BadPacket : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Reads what PackWriter writes, and all other MessagePack forms of the same values. Any input is safe: it
// never reads past the end, and throws for a count that is larger than the number of bytes left.
class PackReader {
 public:
  explicit PackReader(std::span<const std::uint8_t> bytes = {}) : _bytes(bytes) {}

  std::size_t Position() const { return _position; }
  std::size_t Size() const { return _bytes.size(); }
  bool IsAtEnd() const { return _position == _bytes.size(); }

  // Skips a nil and returns true if one is next; otherwise returns false.
  bool TryReadNil();
  bool ReadBool();
  template <typename T = std::int32_t>
  T ReadInt() {
    return T(ReadIntBetween(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }
  // Reads an integer as hundredths, and a float as it is.
  float ReadFloat();
  std::string ReadText();
  std::size_t ReadArray();
  // Skips one value of any type.
  void Skip();

 private:
  std::uint8_t Peek() const;
  std::uint64_t ReadNumber(std::size_t size);
  std::int64_t ReadIntBetween(std::int64_t lowest, std::int64_t highest);
  std::size_t CheckedCount(std::uint64_t count) const;
  [[noreturn]] static void Fail(std::uint8_t code, const char* expected);

  std::span<const std::uint8_t> _bytes;
  std::size_t _position = 0;
};

}  // namespace kelpo
