#pragma once

#include "definitions/BaseInventoryItemDef.h"

namespace kelpo {

// A skin. Name is its name in the skeleton.
struct SkinDef : BaseInventoryItemDef {
  String ResourceName;

  std::string Skeleton() const { return "rigs_hero_" + ResourceName; }
  InventoryItemType ItemType() const override { return InventoryItemType::Skin; }

  // The order differs from other items: ResourceName comes before the last common members.
  RECORD(SkinDef, "Game.Common.StaticData.Models.Inventory", Id, Name, Info, IsHiddenInArsenal, UpgradeDefId,
         ResourceName, AttributesForArsenal, AttributeModifierIds)
};

}  // namespace kelpo
