#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "protocol/PlayerMessage.h"
#include "protocol/PrefixedProtocol.h"

namespace kelpo {

struct ReceivedMessage {
  PlayerMessage::Type type;
  std::unique_ptr<PlayerMessage> message;  // none when no message has this id
};

// Messages to frames, and received bytes to messages. Serves one connection and locks nothing.
class ClientProtoFormatter {
 public:
  // Who reads from strangers says how long their messages may be.
  explicit ClientProtoFormatter(std::size_t longestMessage = LeBytesPrefixHandler::MaxLength)
      : _protocol(GameServerPrefix(), longestMessage) {}

  // The whole frame of a message.
  std::vector<std::uint8_t> Format(const PlayerMessage& message) const;

  // The messages that this chunk of the stream completes. Whatever is wrong throws, and the connection is
  // then of no more use.
  std::vector<ReceivedMessage> ReadPlayerMessages(std::span<const std::uint8_t> chunk);

 private:
  PrefixedProtocol _protocol;
};

// A frame's payload, the envelope: one extension value that holds the message's id and the message. That of a
// message that never travels is empty.
void WriteEnvelope(std::vector<std::uint8_t>& buffer, const PlayerMessage& message);
ReceivedMessage ReadEnvelope(std::span<const std::uint8_t> payload);

}  // namespace kelpo
