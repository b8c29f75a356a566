#pragma once

#include "definitions/BaseInventoryItemDef.h"

namespace kelpo {

// The actors in range that get the perk's status effect. Self is the player who used the perk; Players are
// all others.
ENUMERATION(PerkTarget, "Game.Common.StaticData.Models.Inventory", EnemiesAndPlayers = 0, Enemies, Players,
            NoTarget, Self)

// A perk. Name decides its class in a match: it is BaitPerk for "Bait".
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
