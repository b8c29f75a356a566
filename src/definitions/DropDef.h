#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

struct StuffDef;

// A thing that lies in the arena until a player picks it up.
struct DropDef : BaseDef {
  Optional<DescriptiveInfo> Info;
  std::int32_t StuffDefId = 0;
  float Value = 0;  // a number of kelpos, or a percentage of the player's maximum health or ammunition

  const kelpo::StuffDef& StuffDef() const;
  std::string Skeleton() const { return "rigs_drops_" + Info->Icon; }

  RECORD(DropDef, "Brantix.Common.StaticData.Models", Id, Name, Info, StuffDefId, Value)
};

}  // namespace kelpo
