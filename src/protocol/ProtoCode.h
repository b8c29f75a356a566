#pragma once

#include <cstddef>
#include <cstdint>

namespace kelpo {

// The first byte of a value on the wire (MessagePack). FixPositive to FixStr each stand for a range of bytes
// that also contain a number. Unknown, FixPositive, FixNegative and Eof are the reader's own codes.
enum class Code : std::uint8_t {
  Unknown = 0,
  FixPositive = 1,
  FixNegative = 2,
  FixMap = 0x80,
  FixArray = 0x90,
  FixStr = 0xA0,
  NilValue = 0xC0,
  FalseValue = 0xC2,
  TrueValue = 0xC3,
  Bin8 = 0xC4,
  Bin16 = 0xC5,
  Bin32 = 0xC6,
  Ext8 = 0xC7,
  Ext16 = 0xC8,
  Ext32 = 0xC9,
  Float32 = 0xCA,
  Float64 = 0xCB,
  UnsignedInt8 = 0xCC,
  UnsignedInt16 = 0xCD,
  UnsignedInt32 = 0xCE,
  UnsignedInt64 = 0xCF,
  SignedInt8 = 0xD0,
  SignedInt16 = 0xD1,
  SignedInt32 = 0xD2,
  SignedInt64 = 0xD3,
  FixExt1 = 0xD4,
  FixExt2 = 0xD5,
  FixExt4 = 0xD6,
  FixExt8 = 0xD7,
  FixExt16 = 0xD8,
  Str8 = 0xD9,
  Str16 = 0xDA,
  Str32 = 0xDB,
  Array16 = 0xDC,
  Array32 = 0xDD,
  Map16 = 0xDE,
  Map32 = 0xDF,
  Eof = 0xFF,
};

// What an extension value holds.
enum class ExtendedTypeCode : std::uint8_t { DateTime = 1, TimeSpan = 2, PlayerMessage = 30 };

}  // namespace kelpo
