#pragma once

#include "definitions/BaseInventoryItemDef.h"
#include "definitions/PlayerSkeleton.h"

namespace kelpo {

struct BackpackSkeletonDescription {
  String ResourceName;
  Optional<PlayerSkeletonAttachment> FrontAttachment;
  Optional<PlayerSkeletonAttachment> BackAttachment;

  std::string Skeleton() const { return "rigs_hero_backpacks_" + ResourceName; }

  RECORD(BackpackSkeletonDescription, "Game.Common.StaticData.Models", ResourceName, FrontAttachment,
         BackAttachment)
};

// A backpack. Its modifiers change the attributes of the player who wears it.
struct BackPackDef : BaseInventoryItemDef {
  Optional<BackpackSkeletonDescription> SkeletonDescription;

  InventoryItemType ItemType() const override { return InventoryItemType::BackPack; }

  RECORD(BackPackDef, "Game.Common.StaticData.Models.Inventory", Id, Name, Info, IsHiddenInArsenal,
         UpgradeDefId, AttributesForArsenal, AttributeModifierIds, SkeletonDescription)
};

}  // namespace kelpo
