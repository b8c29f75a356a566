#include "definitions/DefinitionsDto.h"

namespace kelpo {

DefinitionsDto::DefinitionsDto() = default;
DefinitionsDto::DefinitionsDto(const DefinitionsDto&) = default;
DefinitionsDto::DefinitionsDto(DefinitionsDto&&) noexcept = default;
DefinitionsDto& DefinitionsDto::operator=(const DefinitionsDto&) = default;
DefinitionsDto& DefinitionsDto::operator=(DefinitionsDto&&) noexcept = default;
DefinitionsDto::~DefinitionsDto() = default;

template const Form& FormOf<DefinitionsDto>();

}  // namespace kelpo
