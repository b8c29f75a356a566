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
  std::unique_ptr<PlayerMessage> message;  // null: no message has this id
};

// Turns messages into frames, and received bytes into messages. Each connection needs one. Not thread-safe.
class ClientProtoFormatter {
 public:
  // Received messages of more than `maxMessageSize` bytes are refused. Set it where clients can't be trusted.
  explicit ClientProtoFormatter(std::size_t maxMessageSize = LeBytesPrefixHandler::MaxLength)
      : _protocol(GameServerPrefix(), maxMessageSize) {}

  // Returns the complete frame of a message.
  std::vector<std::uint8_t> Format(const PlayerMessage& message) const;

  // Returns the messages that this chunk completes. Throws for an invalid stream: close the connection then.
  std::vector<ReceivedMessage> ReadPlayerMessages(std::span<const std::uint8_t> chunk);

 private:
  PrefixedProtocol _protocol;
};

// The envelope is the payload of a frame: one extension value with the message's id and the message. It is
// empty for a message that is never sent.
void WriteEnvelope(std::vector<std::uint8_t>& buffer, const PlayerMessage& message);
ReceivedMessage ReadEnvelope(std::span<const std::uint8_t> payload);

}  // namespace kelpo
