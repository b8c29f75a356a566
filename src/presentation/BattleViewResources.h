#pragma once

#include "client/rooms/RoomIdentity.h"
#include "definitions/MatchResources.h"

namespace kelpo {

struct LevelDef;

// The resources of the match in a room. Throws for an unknown level.
struct BattleViewResources : MatchResources {
  explicit BattleViewResources(const RoomIdentity& room);

  static const LevelDef& GetLevelDefs(const RoomIdentity& room);
};

}  // namespace kelpo
