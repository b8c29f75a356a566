#pragma once

#include "definitions/AttributeDef.h"

namespace kelpo {

struct ItemUpgradeDef;

ENUMERATION(InventoryItemType, "Game.Common.StaticData.Models.Inventory", None = 0, BackPack, Perk,
            StandardWeapon, UltimateWeapon, Skin)

// What a player owns, upgrades and equips: weapons, perks, backpacks and skins. All share one range of ids.
struct BaseInventoryItemDef : BaseDef {
  Optional<DescriptiveInfo> Info;
  bool IsHiddenInArsenal = false;
  std::int32_t UpgradeDefId = 0;
  List<AttributeType> AttributesForArsenal;  // shown with the item, in this order
  Map<AttributeType, std::int32_t> AttributeModifierIds;

  virtual ~BaseInventoryItemDef() = default;
  virtual InventoryItemType ItemType() const = 0;

  const ItemUpgradeDef& UpgradeDef() const;

  // What the item's level changes, each by the attribute it changes.
  Map<AttributeType, const AttributeModifierDef*> AttributeModifierDefs() const;
};

// An item with attributes of its own; what isn't among them has the attribute's usual base value.
struct BaseInventoryItemWithAttributesDef : BaseInventoryItemDef {
  Map<AttributeType, float> AttributeBaseValues;
};

}  // namespace kelpo
