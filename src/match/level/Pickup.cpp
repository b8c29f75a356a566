#include "match/level/Pickup.h"

#include "definitions/BaseDataFacade.h"

namespace kelpo {

const DropDef& Pickup::DropDef() const { return BaseDataFacade::Instance().DropDefs[DropDefId]; }

}  // namespace kelpo
