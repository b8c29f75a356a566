#pragma once

#include <cstdint>

#include "protocol/Record.h"
#include "protocol/ResourceType.h"

namespace kelpo {

ENUMERATION(MaterialType, "Brantix.Common.StaticData.Models", Undefined = 0)

// The ids of the equipped items.
struct InventorySlotEntry {
  int Skin = 0;
  int Backpack = 0;
  int WeaponStandard = 0;
  int WeaponUltimate = 0;
  List<int> Perks = Empty;

  bool IsSelected(int id) const;
  // Returns a copy. If Perks is absent, it is empty in the copy.
  InventorySlotEntry DeepClone() const;

  RECORD(InventorySlotEntry, "Brantix.Common.Entities", Skin, Backpack, WeaponStandard, WeaponUltimate, Perks)
};

// The state of one owned item.
struct UserInventoryItemDto {
  std::uint8_t Level = 0;
  std::uint8_t Grade = 0;
  int Cards = 0;

  int GetHashCode() const;

  RECORD(UserInventoryItemDto, "Brantix.Common.Entities", Level, Grade, Cards)
};

// What the server stores about a player, as JSON. If a member gets another name, all players lose what is
// stored under the old one, unless ProfileStore converts it.
struct UserProfileEntry {
  std::int64_t Id = 0;
  String Name = "UNDEFINED";
  int Level = 1;
  int LatestShownLevel = 1;
  bool IsTutorialShown = false;
  Map<int, UserInventoryItemDto> Inventories = Empty;  // by item id
  Optional<InventorySlotEntry> InventorySlot = InventorySlotEntry{};
  Map<ResourceType, int> Resources = Empty;
  Map<ResourceType, DateTime> ResourceExpireTime = Empty;
  Map<MaterialType, int> InventoryMaterials = Empty;
  Map<int, int> Chests = Empty;  // number of chests, by chest id

  RECORD(UserProfileEntry, "Brantix.Common.Entities", Id, Name, Level, LatestShownLevel, IsTutorialShown,
         Inventories, InventorySlot, Resources, ResourceExpireTime, InventoryMaterials, Chests)
};

}  // namespace kelpo
