#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "protocol/PrefixHandlers.h"

namespace kelpo {

// Splits a received stream into frames, each a prefix and its payload, and completes frames for sending. An
// incomplete frame is kept until the next chunk. Each connection needs its own; after an exception, the rest
// of the stream can't be read.
class PrefixedProtocol {
 public:
  using Handlers = std::vector<std::unique_ptr<IPrefixHandler>>;
  using PayloadHandler = std::function<void(std::span<const std::uint8_t> payload)>;

  // The prefix consists of the handlers' fields, in this order. A received frame whose payload is longer than
  // `maxPayloadSize` is refused before any of it is stored: set a limit where senders can't be trusted.
  explicit PrefixedProtocol(Handlers handlers, std::size_t maxPayloadSize = LeBytesPrefixHandler::MaxLength);

  std::size_t PrefixLength() const { return _prefixLength; }

  // Writes the prefix to the first PrefixLength bytes of `frame`; the payload must follow them already.
  void Write(std::span<std::uint8_t> frame) const;

  // Calls `onPayload` with the payload of every frame that this chunk completes. Throws InvalidData if a
  // frame is invalid.
  void Read(std::span<const std::uint8_t> chunk, const PayloadHandler& onPayload);

 private:
  std::size_t ReadLengthFromPrefix() const;  // throws if the payload is too long
  void Validate() const;

  Handlers _handlers;
  std::size_t _maxPayloadSize;
  std::size_t _prefixLength = 0;
  std::size_t _lengthOffset = 0;
  const IPrefixHandler* _lengthProvider = nullptr;

  // The received bytes of the incomplete frame.
  std::vector<std::uint8_t> _prefix;
  std::vector<std::uint8_t> _payload;
};

// The prefix of all frames between client and game server: "QZ_NP", length and checksum.
PrefixedProtocol::Handlers GameServerPrefix();

}  // namespace kelpo
