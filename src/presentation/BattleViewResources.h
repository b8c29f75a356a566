#pragma once

#include <string>
#include <vector>

#include "client/rooms/RoomIdentity.h"

namespace kelpo {

struct LevelDef;

// The ids of all resources that a match may show or play, from its level and the definitions. They must be
// loaded before it begins, because views create their graphics at once. Throws for an unknown level.
struct BattleViewResources {
  explicit BattleViewResources(const RoomIdentity& room);

  static const LevelDef& GetLevelDefs(const RoomIdentity& room);

  std::vector<std::string> Scene;   // pictures and templates
  std::vector<std::string> Sounds;  // banks
  std::vector<std::string> Rigs;    // skeletons; listed once for each kind of thing that uses it

  std::vector<std::string> All() const;  // Scene, Sounds and Rigs, in this order
};

}  // namespace kelpo
