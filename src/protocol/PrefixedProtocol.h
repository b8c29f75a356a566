#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "protocol/PrefixHandlers.h"

namespace kelpo {

// Cuts a stream of bytes into frames, each a prefix and its payload, and makes frames for sending. What a
// chunk leaves unfinished waits for the next one. Good for one connection: after an error the stream can't
// be trusted any more.
class PrefixedProtocol {
 public:
  using Handlers = std::vector<std::unique_ptr<IPrefixHandler>>;
  using PayloadHandler = std::function<void(std::span<const std::uint8_t> payload)>;

  // The prefix is made of the handlers' bytes, in this order. A longer payload than that is refused before
  // any of it is kept: who reads from strangers sets his limit here.
  explicit PrefixedProtocol(Handlers handlers, std::size_t longestPayload = LeBytesPrefixHandler::MaxLength);

  std::size_t PrefixLength() const { return _prefixLength; }

  // Fills in the prefix of a frame that has its payload already.
  void Write(std::span<std::uint8_t> frame) const;

  // Hands on the payload of every frame that the chunk completes, checked.
  void Read(std::span<const std::uint8_t> chunk, const PayloadHandler& onPayload);

 private:
  std::size_t ReadLengthFromPrefix() const;  // no more than is allowed
  void Validate() const;

  Handlers _handlers;
  std::size_t _longestPayload;
  std::size_t _prefixLength = 0;
  std::size_t _lengthOffset = 0;
  const IPrefixHandler* _lengthProvider = nullptr;

  // Of the frame that is arriving.
  std::vector<std::uint8_t> _prefix;
  std::vector<std::uint8_t> _payload;
};

// What stands before every payload of the game server link: "QZ_NP", length and checksum.
PrefixedProtocol::Handlers GameServerPrefix();

}  // namespace kelpo
