#pragma once

#include <cstdint>

#include "definitions/AttributeDef.h"
#include "definitions/PlayerSkeleton.h"

namespace kelpo {

// Settings for all players, before their equipment changes them.
struct PlayerDef {
  float BackwardsSpeed = 0;      // factor on the speed of a player who doesn't run forward
  float WalkReferenceSpeed = 1;  // the speed that the run animation was made for
  Map<PlayerSkeletonSlot, String> SlotNames;
  std::int32_t PlayerSpawnDelayMs = 0;
  float ShowConusAlpha = 0;            // of the aim cone
  float ShowConusTime = 0;             // milliseconds in which it fades in and out
  List<String> ExcludedRigSlotsForUi;  // left empty in menus, like the slots of the equipment
  Map<AttributeType, float> AttributeBaseValues;

  // The character's animations, by finishing place. A constant: servers don't send it with the definitions.
  inline static const Map<std::int32_t, String> FinalScreenAnimations{
      {1, "1st"}, {2, "2nd"}, {3, "3rd"}, {4, "4th"}};

  RECORD(PlayerDef, "Brantix.Common.StaticData.Models", BackwardsSpeed, WalkReferenceSpeed, SlotNames,
         PlayerSpawnDelayMs, ShowConusAlpha, ShowConusTime, ExcludedRigSlotsForUi, AttributeBaseValues)
};

}  // namespace kelpo
