#pragma once

#include <cstdint>
#include <span>
#include <stdexcept>

#include "protocol/Form.h"
#include "protocol/ProtoCode.h"

namespace kelpo {

// Thrown if received bytes are invalid.
class InvalidData : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Reads what ProtoWriter writes, and also what other writers may send: longer encodings of integers, and
// Bytes with the header of a long text (Str32). Checks everything that it reads and throws InvalidData if it
// is invalid; the reader can't be used after that.
class ProtoReader {
 public:
  explicit ProtoReader(std::span<const std::uint8_t> data) : _data(data) {}

  // Reads into `value`, which must be newly constructed.
  void Read(const Form& form, void* value);

  std::int32_t Read4ByteSignedInteger();
  std::int64_t Read8ByteSignedInteger();
  std::uint8_t Read1ByteUnsignedInteger();
  float ReadFloat32();
  double ReadFloat64();
  bool ReadBoolean();
  DateTime ReadDateTime();
  TimeSpan ReadTimeSpan();
  String ReadString();
  Bytes ReadBin();

  // Returns the type of an extension value, and its length in `length`.
  std::uint8_t ReadExtendedTypeCode(std::size_t& length);

  // Returns true if the next value is nil, and skips it.
  bool TestIsNull();

 private:
  struct Header {
    Code code;
    std::uint8_t number = 0;  // the number that the first byte contains, for FixPositive to FixStr
  };
  struct Collection {
    std::size_t count;
    bool isMap;
  };

  void ReadItems(const Form& form, void* holder);
  Header ReadCode();
  std::int32_t ReadSmallInteger(Header header);
  Collection ReadCollectionHeader();
  std::int64_t ReadTicks(ExtendedTypeCode type, const char* name);
  std::span<const std::uint8_t> ReadBytes(std::size_t size);
  std::uint64_t ReadNumber(int size);
  // Reads the length after one of three consecutive codes: 1 byte after `code8`, then 2 and 4 bytes.
  std::size_t ReadLength(Header header, Code code8);
  [[noreturn]] void Fail(Header unexpected) const;

  std::span<const std::uint8_t> _data;
  std::size_t _position = 0;
};

}  // namespace kelpo
