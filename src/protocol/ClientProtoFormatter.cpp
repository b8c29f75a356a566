#include "protocol/ClientProtoFormatter.h"

#include <fmt/format.h>

#include "protocol/ProtoReader.h"
#include "protocol/ProtoWriter.h"

namespace kelpo {

std::vector<std::uint8_t> ClientProtoFormatter::Format(const PlayerMessage& message) const {
  std::vector<std::uint8_t> frame;
  frame.reserve(256);  // enough for most
  frame.resize(_protocol.PrefixLength());
  WriteEnvelope(frame, message);
  _protocol.Write(frame);
  return frame;
}

std::vector<ReceivedMessage> ClientProtoFormatter::ReadPlayerMessages(std::span<const std::uint8_t> chunk) {
  std::vector<ReceivedMessage> messages;
  _protocol.Read(chunk, [&](auto payload) { messages.push_back(ReadEnvelope(payload)); });
  return messages;
}

void WriteEnvelope(std::vector<std::uint8_t>& buffer, const PlayerMessage& message) {
  ProtoWriter writer(buffer);
  const std::size_t start = writer.BeginExtendedType();
  if (const auto* found = PlayerMessage::Find(message.ClassType())) {
    writer.Write(static_cast<std::int32_t>(found->type));
    writer.Write(*found->form, dynamic_cast<const void*>(&message));
  }
  writer.EndExtendedType(start, ExtendedTypeCode::PlayerMessage);
}

ReceivedMessage ReadEnvelope(std::span<const std::uint8_t> payload) {
  ProtoReader reader(payload);
  std::size_t length = 0;
  const std::uint8_t code = reader.ReadExtendedTypeCode(length);
  if (code != static_cast<std::uint8_t>(ExtendedTypeCode::PlayerMessage)) {
    throw InvalidData(fmt::format("Got unexpected extended type code {} for '{}'", code,
                                  "Game.Common.Protocol.PlayerMessage"));
  }
  ReceivedMessage received{static_cast<PlayerMessage::Type>(reader.Read4ByteSignedInteger()), nullptr};
  if (const auto* found = PlayerMessage::Find(received.type)) {
    received.message = found->create();
    reader.Read(*found->form, dynamic_cast<void*>(received.message.get()));
  }
  return received;
}

}  // namespace kelpo
