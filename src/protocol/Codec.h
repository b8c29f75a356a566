#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "protocol/ProtoReader.h"
#include "protocol/ProtoWriter.h"

namespace kelpo {

// Returns the encoded value, without frame or envelope.
template <typename T>
std::vector<std::uint8_t> Encode(const T& value) {
  std::vector<std::uint8_t> bytes;
  ProtoWriter(bytes).Write(FormOf<T>(), &value);
  return bytes;
}

// Ignores bytes that follow the value.
template <typename T>
T Decode(std::span<const std::uint8_t> bytes) {
  T value;
  ProtoReader(bytes).Read(FormOf<T>(), &value);
  return value;
}

}  // namespace kelpo
