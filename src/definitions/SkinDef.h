#pragma once

#include "definitions/BaseInventoryItemDef.h"

namespace kelpo {

// Its Name is the skin's name in the skeleton "rigs_hero_" and ResourceName.
struct SkinDef : BaseInventoryItemDef {
  String ResourceName;

  InventoryItemType ItemType() const override { return InventoryItemType::Skin; }

  // Unlike in the other items, the own member stands among the common ones.
  RECORD(SkinDef, "Game.Common.StaticData.Models.Inventory", Id, Name, Info, IsHiddenInArsenal, UpgradeDefId,
         ResourceName, AttributesForArsenal, AttributeModifierIds)
};

}  // namespace kelpo
