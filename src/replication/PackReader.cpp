#include "replication/PackReader.h"

#include <fmt/format.h>

#include <bit>

namespace kelpo {

bool PackReader::TryReadNil() {
  if (Peek() != 0xc0) return false;
  ++_position;
  return true;
}

bool PackReader::ReadBool() {
  const auto code = std::uint8_t(ReadNumber(1));
  if (code != 0xc2 && code != 0xc3) Fail(code, "a boolean");
  return code == 0xc3;
}

std::int64_t PackReader::ReadIntBetween(std::int64_t lowest, std::int64_t highest) {
  const auto code = std::uint8_t(ReadNumber(1));
  std::int64_t value = 0;
  if (code <= 0x7f || code >= 0xe0) {
    value = std::int8_t(code);
  } else if (code >= 0xcc && code <= 0xcf) {
    const std::uint64_t bits = ReadNumber(std::size_t(1) << (code - 0xcc));
    if (bits > std::uint64_t(highest)) throw BadPacket("A number is out of range");
    value = std::int64_t(bits);
  } else if (code >= 0xd0 && code <= 0xd3) {
    const std::size_t size = std::size_t(1) << (code - 0xd0);
    const auto unused = int(64 - 8 * size);
    value = std::int64_t(ReadNumber(size) << unused) >> unused;
  } else {
    Fail(code, "a number");
  }
  if (value < lowest || value > highest) throw BadPacket("A number is out of range");
  return value;
}

float PackReader::ReadFloat() {
  const std::uint8_t code = Peek();
  float value = 0;
  if (code == 0xca || code == 0xcb) {
    ++_position;
    value = code == 0xca ? std::bit_cast<float>(std::uint32_t(ReadNumber(4)))
                         : float(std::bit_cast<double>(ReadNumber(8)));
  } else {
    value = float(ReadInt()) * 0.01f;
  }
  // The value must also fit into hundredths, so that it is written again as it was read.
  const float hundredths = value * 100;
  if (!(hundredths >= -0x1p31f && hundredths < 0x1p31f)) throw BadPacket("A number is out of range");
  return value;
}

std::string PackReader::ReadText() {
  const auto code = std::uint8_t(ReadNumber(1));
  std::uint64_t size = 0;
  if (code >= 0xa0 && code <= 0xbf) {
    size = code - 0xa0;
  } else if (code >= 0xd9 && code <= 0xdb) {
    size = ReadNumber(std::size_t(1) << (code - 0xd9));
  } else {
    Fail(code, "a text");
  }
  const std::span text = _bytes.subspan(_position, CheckedCount(size));
  _position += text.size();
  return {text.begin(), text.end()};
}

std::size_t PackReader::ReadArray() {
  const auto code = std::uint8_t(ReadNumber(1));
  if (code >= 0x90 && code <= 0x9f) return CheckedCount(code - 0x90);
  if (code != 0xdc && code != 0xdd) Fail(code, "an array");
  return CheckedCount(ReadNumber(code == 0xdc ? 2 : 4));
}

void PackReader::Skip() {
  for (std::uint64_t values = 1; values > 0; --values) {
    const auto code = std::uint8_t(ReadNumber(1));
    std::uint64_t size = 0;  // bytes after the code that aren't values themselves
    if (code >= 0x80 && code <= 0x8f) {
      values += 2 * (code - 0x80);
    } else if (code >= 0x90 && code <= 0x9f) {
      values += code - 0x90;
    } else if (code >= 0xa0 && code <= 0xbf) {
      size = code - 0xa0;
    } else if (code == 0xdc || code == 0xdd) {
      values += ReadNumber(code == 0xdc ? 2 : 4);
    } else if (code == 0xde || code == 0xdf) {
      values += 2 * ReadNumber(code == 0xde ? 2 : 4);
    } else if (code >= 0xc4 && code <= 0xc6) {
      size = ReadNumber(std::size_t(1) << (code - 0xc4));
    } else if (code >= 0xc7 && code <= 0xc9) {
      size = ReadNumber(std::size_t(1) << (code - 0xc7)) + 1;
    } else if (code >= 0xca && code <= 0xcb) {
      size = code == 0xca ? 4 : 8;
    } else if (code >= 0xcc && code <= 0xcf) {
      size = std::size_t(1) << (code - 0xcc);
    } else if (code >= 0xd0 && code <= 0xd3) {
      size = std::size_t(1) << (code - 0xd0);
    } else if (code >= 0xd4 && code <= 0xd8) {
      size = (std::size_t(1) << (code - 0xd4)) + 1;
    } else if (code >= 0xd9 && code <= 0xdb) {
      size = ReadNumber(std::size_t(1) << (code - 0xd9));
    } else if (code == 0xc1) {
      Fail(code, "a value");
    }
    _position += CheckedCount(size);
    CheckedCount(values - 1);
  }
}

std::uint8_t PackReader::Peek() const {
  if (IsAtEnd()) throw BadPacket("Unexpected end of data");
  return _bytes[_position];
}

std::uint64_t PackReader::ReadNumber(std::size_t size) {
  if (_bytes.size() - _position < size) throw BadPacket("Unexpected end of data");
  std::uint64_t value = 0;
  for (std::size_t i = 0; i < size; ++i) value = value << 8 | _bytes[_position++];
  return value;
}

std::size_t PackReader::CheckedCount(std::uint64_t count) const {
  if (count > _bytes.size() - _position) throw BadPacket("Unexpected end of data");
  return std::size_t(count);
}

void PackReader::Fail(std::uint8_t code, const char* expected) {
  throw BadPacket(fmt::format("Expected {}, found code {:#04x}", expected, code));
}

}  // namespace kelpo
