#pragma once

#include <string>
#include <vector>

#include "client/rooms/RoomIdentity.h"

namespace kelpo {

struct LevelDef;

// The ids of all resources that a match may show or play, by its level and the definitions. They must be
// there before it begins, as views make their graphics at once. An unknown level is an error.
struct BattleViewResources {
  explicit BattleViewResources(const RoomIdentity& room);

  static const LevelDef& GetLevelDefs(const RoomIdentity& room);

  std::vector<std::string> Scene;   // pictures and templates
  std::vector<std::string> Sounds;  // banks
  std::vector<std::string> Rigs;    // skeletons; one that serves several kinds stands there for each

  std::vector<std::string> All() const;  // in this order
};

}  // namespace kelpo
