#include "definitions/DefinitionsProtoFormatter.h"

#include "definitions/DefinitionsDto.h"
#include "protocol/Codec.h"

namespace kelpo {

DefinitionsDto DefinitionsProtoFormatter::ReadDefinitions(std::span<const std::uint8_t> bytes) {
  return Decode<DefinitionsDto>(bytes);
}

std::vector<std::uint8_t> DefinitionsProtoFormatter::Format(const DefinitionsDto& dto) { return Encode(dto); }

}  // namespace kelpo
