#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace kelpo {

struct DefinitionsDto;

// The definitions as the bytes that the server's DefsResponse carries: one value, without frame or envelope.
struct DefinitionsProtoFormatter {
  static DefinitionsDto ReadDefinitions(std::span<const std::uint8_t> bytes);
  static std::vector<std::uint8_t> Format(const DefinitionsDto& dto);
};

}  // namespace kelpo
