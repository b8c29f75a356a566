#include "definitions/DefinitionsDto.h"

namespace kelpo {

DefinitionsDto::DefinitionsDto() = default;
DefinitionsDto::DefinitionsDto(DefinitionsDto&&) noexcept = default;
DefinitionsDto& DefinitionsDto::operator=(DefinitionsDto&&) noexcept = default;
DefinitionsDto::~DefinitionsDto() = default;

template const Form& FormOf<DefinitionsDto>();

}  // namespace kelpo
