#include "protocol/PrefixHandlers.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "protocol/Adler32.h"
#include "protocol/Hex.h"
#include "protocol/ProtoReader.h"

namespace kelpo {
namespace {

void PutLittleEndian(std::uint32_t number, std::span<std::uint8_t> bytes) {
  for (auto& byte : bytes) {
    byte = static_cast<std::uint8_t>(number);
    number >>= 8;
  }
}

std::uint32_t GetLittleEndian(std::span<const std::uint8_t> bytes) {
  std::uint32_t number = 0;
  for (std::size_t i = bytes.size(); i-- > 0;) number = number << 8 | bytes[i];
  return number;
}

// The start of a payload, which is enough to identify the message. The rest may contain a session id, which
// must not get into the log.
std::string StartOf(std::span<const std::uint8_t> payload) {
  constexpr std::size_t ShownBytes = 8;
  const auto start = payload.first(std::min(payload.size(), ShownBytes));
  return ToHexString(start) + (payload.size() > ShownBytes ? "..." : "");
}

}  // namespace

void MagicPrefixHandler::SetPrefix(std::span<std::uint8_t> prefix, std::span<const std::uint8_t>) const {
  std::copy(_code.begin(), _code.end(), prefix.begin());
}

void MagicPrefixHandler::ValidatePrefix(std::span<const std::uint8_t> prefix,
                                        std::span<const std::uint8_t>) const {
  if (!std::equal(prefix.begin(), prefix.end(), _code.begin(), _code.end())) {
    throw InvalidData("Wrong packet magic");
  }
}

void LeBytesPrefixHandler::SetPrefix(std::span<std::uint8_t> prefix,
                                     std::span<const std::uint8_t> payload) const {
  if (payload.size() > MaxLength) {
    throw std::out_of_range(fmt::format("Value must be between 0 and {}", MaxLength));
  }
  PutLittleEndian(static_cast<std::uint32_t>(payload.size()), prefix);
}

std::size_t LeBytesPrefixHandler::GetPayloadLength(std::span<const std::uint8_t> prefix) const {
  return GetLittleEndian(prefix);
}

void ChecksumPrefixHandler::SetPrefix(std::span<std::uint8_t> prefix,
                                      std::span<const std::uint8_t> payload) const {
  PutLittleEndian(ComputeAdler32(payload), prefix);
}

void ChecksumPrefixHandler::ValidatePrefix(std::span<const std::uint8_t> prefix,
                                           std::span<const std::uint8_t> payload) const {
  const std::uint32_t told = GetLittleEndian(prefix);
  const std::uint32_t computed = ComputeAdler32(payload);
  if (told != computed) {
    throw InvalidData(
        fmt::format("Wrong packet checksum ({:08x} != {:08x}): {}", told, computed, StartOf(payload)));
  }
}

}  // namespace kelpo
