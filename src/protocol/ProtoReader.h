#pragma once

#include <cstdint>
#include <span>
#include <stdexcept>

#include "protocol/Form.h"
#include "protocol/ProtoCode.h"

namespace kelpo {

// Bytes that aren't what they should be.
class InvalidData : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Reads what ProtoWriter writes, and the other forms of whole numbers too. Nothing is believed before it is
// checked; whatever is wrong throws InvalidData and ends the reading.
class ProtoReader {
 public:
  explicit ProtoReader(std::span<const std::uint8_t> data) : _data(data) {}

  // Reads into a new value.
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

  // The type of an extension value; its length is told too.
  std::uint8_t ReadExtendedTypeCode(std::size_t& length);

  // Whether the next value is nil, which is then passed over.
  bool TestIsNull();

 private:
  struct Header {
    Code code;                // the class of the first byte
    std::uint8_t number = 0;  // what a short form has in that byte itself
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
  std::span<const std::uint8_t> Take(std::size_t size);
  std::uint64_t TakeNumber(int size);
  // The length behind a code of three: `code8` has it in one byte, the next in two, the last in four.
  std::size_t TakeLength(Header header, Code code8);
  [[noreturn]] void Fail(Header unexpected) const;

  std::span<const std::uint8_t> _data;
  std::size_t _position = 0;
};

}  // namespace kelpo
