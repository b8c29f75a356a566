#pragma once

#include "definitions/BaseDef.h"
#include "protocol/ResourceType.h"

namespace kelpo {

ENUMERATION(StuffItemType, "Brantix.Common.StaticData.Models", Skin = 1, Weapon, BackPack, Perk, Resource)

// Something that the shop sells.
struct ShopItemDef : BaseDef {
  ResourceType Currency{};
  std::int32_t Amount = 0;  // the price
  kelpo::StuffItemType StuffItemType{};
  std::int32_t StuffItemId = 0;

  RECORD(ShopItemDef, "Brantix.Common.StaticData.Models", Id, Name, Currency, Amount, StuffItemType,
         StuffItemId)
};

}  // namespace kelpo
