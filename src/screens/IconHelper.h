#pragma once

#include <algorithm>
#include <string>

#include "definitions/BaseInventoryItemDef.h"
#include "definitions/StuffDef.h"

namespace kelpo {

// Finds the atlas with the icons of a kind of item; the name is empty if there is none. Also turns an icon's
// path in the definitions into the name of its sprite, which depends on the atlas.
struct IconHelper {
  static std::string GetAtlasNameByInventory(InventoryItemType type) {
    switch (type) {
      case InventoryItemType::BackPack:
        return "atlases_icons_backpacks";
      case InventoryItemType::Perk:
        return "atlases_icons_perks";
      case InventoryItemType::StandardWeapon:
        return "atlases_icons_standardweapon";
      case InventoryItemType::UltimateWeapon:
        return "atlases_icons_ultimateweapon";
      case InventoryItemType::Skin:
        return "atlases_icons_skins";
      case InventoryItemType::None:
        break;
    }
    return "";
  }

  // For StuffTypeCode::Inventory, `subType` is an InventoryItemType.
  static std::string GetAtlasNameByStuff(StuffTypeCode type, int subType) {
    if (type == StuffTypeCode::Resources) return "atlases_icons_gameresources";
    return type == StuffTypeCode::Inventory ? GetAtlasNameByInventory(static_cast<InventoryItemType>(subType))
                                            : "";
  }

  // For atlases with one kind of item: "Perks/Wall" becomes "Wall".
  static std::string FixSpriteName(const std::string& path) { return path.substr(path.find('/') + 1); }
  // For atlases with several kinds, as those of the HUD: "Perks/Wall" becomes "Perks-Wall".
  static std::string FullSpriteName(std::string path) {
    std::ranges::replace(path, '/', '-');
    return path;
  }
  // For the atlas of chests: "Chests/Gold" becomes "Chests_Gold".
  static std::string ChestSpriteName(std::string path) {
    std::ranges::replace(path, '/', '_');
    return path;
  }
};

}  // namespace kelpo
