#include "protocol/ServiceMessage.h"

#include "protocol/Form.h"

namespace kelpo {

std::string BackendConnectedDtoF2B::ToText() const { return "{ Code: " + NameOf(Code) + " }"; }

}  // namespace kelpo
