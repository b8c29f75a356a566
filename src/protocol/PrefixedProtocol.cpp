#include "protocol/PrefixedProtocol.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "protocol/ProtoReader.h"

namespace kelpo {
namespace {

// Moves bytes from the front of the chunk until the buffer has the wanted size. Returns false if the chunk
// ends before that.
bool Fill(std::vector<std::uint8_t>& buffer, std::size_t wanted, std::span<const std::uint8_t>& chunk) {
  const auto taken = chunk.first(std::min(wanted - buffer.size(), chunk.size()));
  buffer.insert(buffer.end(), taken.begin(), taken.end());
  chunk = chunk.subspan(taken.size());
  return buffer.size() == wanted;
}

}  // namespace

PrefixedProtocol::PrefixedProtocol(Handlers handlers, std::size_t maxPayloadSize)
    : _handlers(std::move(handlers)), _maxPayloadSize(maxPayloadSize) {
  for (const auto& handler : _handlers) {
    if (handler->IsPayloadLengthProvider()) {
      if (_lengthProvider != nullptr) throw std::logic_error("Only one PayloadLengthProvider allowed");
      _lengthProvider = handler.get();
      _lengthOffset = _prefixLength;
    }
    _prefixLength += handler->PrefixLength();
  }
  if (_lengthProvider == nullptr) throw std::logic_error("PayloadLengthProvider does not added");
}

void PrefixedProtocol::Write(std::span<std::uint8_t> frame) const {
  if (frame.size() < _prefixLength) throw std::logic_error("Wrong payload Offset");
  const auto payload = frame.subspan(_prefixLength);
  for (std::size_t offset = 0; const auto& handler : _handlers) {
    handler->SetPrefix(frame.subspan(offset, handler->PrefixLength()), payload);
    offset += handler->PrefixLength();
  }
}

void PrefixedProtocol::Read(std::span<const std::uint8_t> chunk, const PayloadHandler& onPayload) {
  while (!chunk.empty()) {
    if (!Fill(_prefix, _prefixLength, chunk)) return;
    if (!Fill(_payload, ReadLengthFromPrefix(), chunk)) return;
    Validate();
    onPayload(_payload);
    _prefix.clear();
    _payload.clear();
  }
}

std::size_t PrefixedProtocol::ReadLengthFromPrefix() const {
  const std::size_t length = _lengthProvider->GetPayloadLength(
      std::span(_prefix).subspan(_lengthOffset, _lengthProvider->PrefixLength()));
  if (length > _maxPayloadSize) throw InvalidData(fmt::format("A packet of {} bytes is too long", length));
  return length;
}

void PrefixedProtocol::Validate() const {
  for (std::size_t offset = 0; const auto& handler : _handlers) {
    handler->ValidatePrefix(std::span(_prefix).subspan(offset, handler->PrefixLength()), _payload);
    offset += handler->PrefixLength();
  }
}

PrefixedProtocol::Handlers GameServerPrefix() {
  PrefixedProtocol::Handlers handlers;
  handlers.push_back(std::make_unique<MagicPrefixHandler>("QZ_NP"));
  handlers.push_back(std::make_unique<LeBytesPrefixHandler>());
  handlers.push_back(std::make_unique<ChecksumPrefixHandler>());
  return handlers;
}

}  // namespace kelpo
