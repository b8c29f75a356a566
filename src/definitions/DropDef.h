#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

struct StuffDef;

// What lies in the arena to be picked up. Its skeleton is "rigs_drops_" and the icon.
struct DropDef : BaseDef {
  Optional<DescriptiveInfo> Info;
  std::int32_t StuffDefId = 0;
  float Value = 0;  // a number of kelpos, or a percentage of the most health or ammunition

  const kelpo::StuffDef& StuffDef() const;

  RECORD(DropDef, "Brantix.Common.StaticData.Models", Id, Name, Info, StuffDefId, Value)
};

}  // namespace kelpo
