#pragma once

#include "definitions/BaseDef.h"
#include "definitions/Shapes.h"

namespace kelpo {

// A possible content of a chest. An opened chest gives one item of each Group, chosen at random by Weight.
struct ChestItem {
  std::int32_t StuffId = 0;
  std::int32_t Group = 0;
  std::int32_t Weight = 0;
  Optional<IntegerInterval> AmountInterval;

  RECORD(ChestItem, "Game.Common.StaticData.Models", StuffId, Group, Weight, AmountInterval)
};

struct ChestDef : BaseDef {
  Optional<DescriptiveInfo> Info;
  List<ChestItem> Items;
  String ChestSkinName;

  RECORD(ChestDef, "Game.Common.StaticData.Models", Id, Name, Info, Items, ChestSkinName)
};

// A milestone on the track of battle points. The chest screen lists the chests that have the same id as a
// milestone, so each kind of chest needs one.
struct ChestBattlePointDef : BaseDef {
  std::int32_t BattlePoint = 0;
  float Position = 0;  // along the track
  std::int32_t ChestId = 0;

  RECORD(ChestBattlePointDef, "Game.Common.StaticData.Models", Id, Name, BattlePoint, Position, ChestId)
};

}  // namespace kelpo
