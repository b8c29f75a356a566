#include <gmock/gmock.h>

#include <string>

#include "protocol/Adler32.h"
#include "protocol/PrefixedProtocol.h"
#include "protocol/ProtoReader.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

std::vector<std::uint8_t> Frame(std::string_view payload) {
  std::vector<std::uint8_t> frame(12 + payload.size());
  std::ranges::copy(payload, frame.begin() + 12);
  PrefixedProtocol(GameServerPrefix()).Write(frame);
  return frame;
}

// Collects the received payloads as texts.
struct Receiver {
  PrefixedProtocol protocol{GameServerPrefix()};
  std::vector<std::string> texts;

  void Receive(std::span<const std::uint8_t> chunk) {
    protocol.Read(chunk, [&](auto payload) { texts.emplace_back(payload.begin(), payload.end()); });
  }
};

TEST(PrefixedProtocol, PutsMagicLengthAndChecksumBeforeThePayload) {
  EXPECT_THAT(Frame("abc"),
              ElementsAre('Q', 'Z', '_', 'N', 'P', 3, 0, 0, 0x27, 0x01, 0x4D, 0x02, 'a', 'b', 'c'));
  EXPECT_THAT(Frame(""), ElementsAre('Q', 'Z', '_', 'N', 'P', 0, 0, 0, 1, 0, 0, 0));
}

TEST(Adler32, HandlesLongData) {
  std::vector<std::uint8_t> data(1000);
  for (std::size_t i = 0; i < data.size(); ++i) data[i] = static_cast<std::uint8_t>(i * 7);
  EXPECT_EQ(ComputeAdler32(data), 0x5762EE44u);
  const std::span<const std::uint8_t> bytes = data;
  EXPECT_EQ(ComputeAdler32(bytes.subspan(300), ComputeAdler32(bytes.first(300))), 0x5762EE44u);
}

TEST(PrefixedProtocol, ReadsTheSameFramesFromAnyChunks) {
  std::vector<std::uint8_t> stream;
  for (const char* text : {"first", "", "a third one", ""}) {
    const auto frame = Frame(text);
    stream.insert(stream.end(), frame.begin(), frame.end());
  }
  const std::span<const std::uint8_t> bytes = stream;

  for (std::size_t size = 1; size <= bytes.size(); ++size) {
    Receiver receiver;
    for (std::size_t at = 0; at < bytes.size(); at += size) {
      receiver.Receive(bytes.subspan(at, std::min(size, bytes.size() - at)));
    }
    EXPECT_THAT(receiver.texts, ElementsAre("first", "", "a third one", "")) << "chunks of " << size;
  }
}

TEST(PrefixedProtocol, ChecksAFrameWhenItIsComplete) {
  auto wrongMagic = Frame("abc");
  wrongMagic[4] = 'X';
  Receiver receiver;
  receiver.Receive(std::span(wrongMagic).first(14));
  EXPECT_THAT([&] { receiver.Receive(std::span(wrongMagic).subspan(14)); },
              ThrowsMessage<InvalidData>("Wrong packet magic"));
}

TEST(PrefixedProtocol, ReportsAWrongChecksumWithoutTheWholePayload) {
  auto broken = Frame("abcdefgh session id");
  broken[12] = 'b';
  EXPECT_THAT(
      [&] { Receiver().Receive(broken); },
      ThrowsMessage<InvalidData>("Wrong packet checksum (48ae0736 != 48c10737): 6262636465666768..."));
}

TEST(PrefixedProtocol, AcceptsPayloadsWith24BitLengths) {
  std::vector<std::uint8_t> frame(12 + LeBytesPrefixHandler::MaxLength);
  Receiver receiver;
  receiver.protocol.Write(frame);
  receiver.Receive(frame);
  EXPECT_EQ(receiver.texts.at(0).size(), LeBytesPrefixHandler::MaxLength);

  frame.push_back(0);
  EXPECT_THAT([&] { receiver.protocol.Write(frame); },
              ThrowsMessage<std::out_of_range>(HasSubstr("Value must be between 0 and 16777215")));
}

TEST(PrefixedProtocol, RejectsLongFramesByTheirPrefix) {
  PrefixedProtocol protocol(GameServerPrefix(), 8);
  const auto longest = Frame("12345678");
  const auto tooLong = Frame("123456789");
  int frames = 0;
  protocol.Read(longest, [&](auto) { ++frames; });
  EXPECT_EQ(frames, 1);
  EXPECT_THAT([&] { protocol.Read(std::span(tooLong).first(12), [](auto) {}); },
              ThrowsMessage<InvalidData>("A packet of 9 bytes is too long"));
}

TEST(PrefixedProtocol, NeedsExactlyOneLengthField) {
  auto two = GameServerPrefix();
  two.push_back(std::make_unique<LeBytesPrefixHandler>());
  EXPECT_THROW(PrefixedProtocol{std::move(two)}, std::logic_error);
  EXPECT_THROW(PrefixedProtocol{{}}, std::logic_error);
}

}  // namespace
}  // namespace kelpo
