#pragma once

#include <cstdint>

#include "definitions/AttributeDef.h"
#include "definitions/PlayerSkeleton.h"

namespace kelpo {

// What all players have in common before their equipment changes it.
struct PlayerDef {
  float BackwardsSpeed = 0;      // a factor on the speed of who doesn't run forward
  float WalkReferenceSpeed = 1;  // at which the run animation plays as it was drawn
  Map<PlayerSkeletonSlot, String> SlotNames;
  std::int32_t PlayerSpawnDelayMs = 0;
  float ShowConusAlpha = 0;            // of the aim cone
  float ShowConusTime = 0;             // milliseconds in which it fades in and out
  List<String> ExcludedRigSlotsForUi;  // besides the slots of the equipment
  Map<AttributeType, float> AttributeBaseValues;

  // The character's animations by finishing place. Not among the definitions: they are the same everywhere.
  inline static const Map<std::int32_t, String> FinalScreenAnimations{
      {1, "1st"}, {2, "2nd"}, {3, "3rd"}, {4, "4th"}};

  RECORD(PlayerDef, "Brantix.Common.StaticData.Models", BackwardsSpeed, WalkReferenceSpeed, SlotNames,
         PlayerSpawnDelayMs, ShowConusAlpha, ShowConusTime, ExcludedRigSlotsForUi, AttributeBaseValues)
};

}  // namespace kelpo
