#include <gmock/gmock.h>

#include <limits>

#include "protocol/Codec.h"
#include "protocol/Hex.h"
#include "protocol/fixtures/FromHex.h"

namespace kelpo {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

// The encoded value in hexadecimal digits.
template <typename T>
std::string HexOf(const T& value) {
  return ToHexString(Encode(value));
}

TEST(Codec, WritesIntegersInTheSmallestEncoding) {
  EXPECT_EQ(HexOf(127), "7f");
  EXPECT_EQ(HexOf(128), "d10080");
  EXPECT_EQ(HexOf(-32), "e0");
  EXPECT_EQ(HexOf(-33), "d0df");
  EXPECT_EQ(HexOf(255), "d100ff");
  EXPECT_EQ(HexOf(65535), "d20000ffff");
  EXPECT_EQ(HexOf(std::numeric_limits<int>::min()), "d280000000");
  EXPECT_EQ(HexOf(std::int64_t{1} << 31), "d30000000080000000");
  EXPECT_EQ(HexOf(std::int64_t{-5}), "fb");
  EXPECT_EQ(HexOf(std::uint8_t{200}), "ccc8");
  EXPECT_EQ(HexOf(std::uint8_t{100}), "64");
  EXPECT_EQ(HexOf(1.0f), "ca3f800000");
  EXPECT_EQ(HexOf(1.0), "cb3ff0000000000000");
  EXPECT_EQ(HexOf(Decimal{2.5}), "90");
  EXPECT_EQ(HexOf(DateTime{}), "d7010000000000000000");
  EXPECT_EQ(HexOf(TimeSpan{-1}), "d702ffffffffffffffff");
  EXPECT_EQ(HexOf(String{}), "c0");
  EXPECT_EQ(HexOf(String{Empty}), "a0");
  EXPECT_EQ(HexOf(Bytes{Empty}), "c400");
}

TEST(Codec, WritesLengthsInTheShortestHeader) {
  const auto start = [](const auto& value) { return HexOf(value).substr(0, 6); };

  EXPECT_EQ(start(String(31, 'a')), "bf6161");
  EXPECT_EQ(start(String(32, 'a')), "d92061");
  EXPECT_EQ(start(String(256, 'a')), "da0100");
  EXPECT_EQ(start(Bytes(255)), "c4ff00");
  EXPECT_EQ(start(Bytes(256)), "c50100");
  EXPECT_EQ(start(List<int>(15)), "9f0000");
  EXPECT_EQ(start(List<int>(16)), "dc0010");
  EXPECT_EQ(start(List<int>(65536)), "dd0001");
}

TEST(Codec, ExtensionsUseFixedHeadersIfPossible) {
  const std::pair<int, const char*> cases[] = {{0, "c7001e"},    {1, "d41e00"},  {3, "c7031e"},
                                               {8, "d71e00"},    {16, "d81e00"}, {255, "c7ff1e"},
                                               {300, "c8012c1e"}};
  for (const auto& [length, start] : cases) {
    std::vector<std::uint8_t> buffer;
    ProtoWriter writer(buffer);
    const std::size_t begin = writer.BeginExtendedType();
    for (int i = 0; i < length; ++i) writer.Write(0);
    writer.EndExtendedType(begin, ExtendedTypeCode::PlayerMessage);
    EXPECT_THAT(ToHexString(buffer), testing::StartsWith(start));
  }
}

template <typename T>
T Read(const char* hex) {
  return Decode<T>(FromHex(hex));
}

TEST(Codec, ReadsEncodingsThatItDoesNotWrite) {
  EXPECT_EQ(Read<int>("ccff"), 255);
  EXPECT_EQ(Read<int>("cdffff"), 65535);
  EXPECT_EQ(Read<int>("ceffffffff"), -1);
  EXPECT_EQ(Read<std::int64_t>("ceffffffff"), 4294967295);
  EXPECT_EQ(Read<std::int64_t>("cfffffffffffffffff"), -1);
  EXPECT_EQ(Read<Bytes>("db00000002aabb"), (Bytes{0xAA, 0xBB}));
  EXPECT_EQ(Read<String>("a4c361ff62"), "\uFFFDa\uFFFDb");
}

TEST(Codec, RejectsUnexpectedTypes) {
  struct Case {
    void (*read)(const char* hex);
    const char* hex;
    const char* message;
  };
  const auto as = [](auto type) { return [](const char* hex) { Read<decltype(type)>(hex); }; };
  const Case cases[] = {
      {as(0), "cf0000000000000001", "Unexpected code 0xcf at 1"},
      {as(0), "a0", "Unexpected code 0xa0 at 1"},
      {as(0), "", "Unexpected code 0xff at 0"},
      {as(0), "d100", "Unexpected end of stream at position 2"},
      {as(0.0f), "00", "Unexpected code 0x1 at 1"},
      {as(false), "e0", "Unexpected code 0x2 at 1"},
      {as(Optional<int>()), "c1", "Unexpected code 0x0 at 1"},
      {as(String()), "dbffffffff00", "Unexpected end of stream at position 6"},
      {as(Bytes()), "c6ffffffff", "Unexpected end of stream at position 5"},
      {as(List<int>()), "ddffffffff01", "Unexpected code 0xff at 6"},
      {as(List<int>()), "80",
       "Expected Array collection while reading entity 'System.Collections.Generic.List<System.Int32>'"},
      {as(Map<int, int>()), "90",
       "Expected Map collection while reading entity 'System.Collections.Generic.Dictionary<System.Int32, "
       "System.Int32>'"},
      {as(Map<int, int>()), "8201020103",
       "Repeated key while reading entity 'System.Collections.Generic.Dictionary"},
      {as(Decimal()), "9400000000", "Expected 0 items, got 4 while reading entity 'System.Decimal'"},
      {as(DateTime()), "d7020000000000000000", "Got unexpected extended type code 2 for 'DateTime'"},
      {as(TimeSpan()), "d60200000000", "Got unexpected extended type length 4 for 'TimeSpan'"},
      {as(DateTime()), "d701ffffffffffffffff", "not a valid date"},
  };
  for (const auto& [read, hex, message] : cases) {
    EXPECT_THAT(([read = read, hex = hex] { read(hex); }), ThrowsMessage<InvalidData>(HasSubstr(message)))
        << hex;
  }
}

}  // namespace
}  // namespace kelpo
