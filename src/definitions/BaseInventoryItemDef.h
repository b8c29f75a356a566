#pragma once

#include "definitions/AttributeDef.h"

namespace kelpo {

struct ItemUpgradeDef;

ENUMERATION(InventoryItemType, "Game.Common.StaticData.Models.Inventory", None = 0, BackPack, Perk,
            StandardWeapon, UltimateWeapon, Skin)

// An item that players own, upgrade and equip: a weapon, perk, backpack or skin. All share one range of ids.
struct BaseInventoryItemDef : BaseDef {
  Optional<DescriptiveInfo> Info;
  bool IsHiddenInArsenal = false;
  std::int32_t UpgradeDefId = 0;
  List<AttributeType> AttributesForArsenal;  // shown with the item, in this order
  Map<AttributeType, std::int32_t> AttributeModifierIds;

  virtual ~BaseInventoryItemDef() = default;
  virtual InventoryItemType ItemType() const = 0;

  const ItemUpgradeDef& UpgradeDef() const;

  // The item's modifiers, by the attribute that they change. Throws if two change the same attribute.
  Map<AttributeType, const AttributeModifierDef*> AttributeModifierDefs() const;
};

// An item with attributes of its own. An attribute without a value here has its AttributeDef::BaseValue.
struct BaseInventoryItemWithAttributesDef : BaseInventoryItemDef {
  Map<AttributeType, float> AttributeBaseValues;
};

}  // namespace kelpo
