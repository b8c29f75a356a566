#pragma once

#include "definitions/BaseInventoryItemDef.h"

namespace kelpo {

// Whom the perk's status effect reaches.
ENUMERATION(PerkTarget, "Game.Common.StaticData.Models.Inventory", EnemiesAndPlayers = 0, Enemies, Players,
            NoTarget, Self)

// Its Name tells which perk the match makes of it: "Bait", "Freeze", "Ink", "Magnet" or "Wall".
struct PerkDef : BaseInventoryItemWithAttributesDef {
  std::int32_t AnimationMs = 0;  // from the cast to the effect
  String FlyingEffectColor;      // "#RRGGBB"
  PerkTarget Target{};

  InventoryItemType ItemType() const override { return InventoryItemType::Perk; }

  RECORD(PerkDef, "Game.Common.StaticData.Models.Inventory", Id, Name, Info, IsHiddenInArsenal, UpgradeDefId,
         AttributesForArsenal, AttributeModifierIds, AttributeBaseValues, AnimationMs, FlyingEffectColor,
         Target)
};

}  // namespace kelpo
