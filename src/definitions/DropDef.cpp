#include "definitions/DropDef.h"

#include "definitions/BaseDataFacade.h"

namespace kelpo {

const kelpo::StuffDef& DropDef::StuffDef() const { return BaseDataFacade::Instance().StuffDefs[StuffDefId]; }

}  // namespace kelpo
