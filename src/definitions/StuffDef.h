#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

ENUMERATION(StuffTypeCode, "Game.Common.StaticData.Models", Any = 0, Resources = 1, Good = 50, Loot = 60,
            Inventory = 100, Chest = 110, ArenaResource = 120, Null = 255, StuffSet = 666, Stuff = 999999)

// What picking something up in the arena gives.
ENUMERATION(ArenaResourceType, "Game.Common.StaticData.Models", Kelpos = 1, Health, Ammo, TutorialPistol,
            TutorialMinigun)

// Anything that a chest or a drop can give. TypeId decides what the other ids mean:
//
//   Resources      SlotId: the ResourceType
//   Loot           EntityId: the DropDef that is scattered in the arena
//   Inventory      EntityId: the item; SlotId 1: a card of it, not the item itself
//   ArenaResource  SlotId: the ArenaResourceType
struct StuffDef : BaseDef {
  std::int32_t TypeId = 0;
  std::int32_t SlotId = 0;
  std::int32_t EntityId = 0;

  bool Is(StuffTypeCode type) const { return TypeId == static_cast<std::int32_t>(type); }

  RECORD(StuffDef, "Game.Common.StaticData.Models", Id, Name, TypeId, SlotId, EntityId)
};

}  // namespace kelpo
