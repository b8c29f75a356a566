#pragma once

#include "definitions/BaseInventoryItemDef.h"
#include "definitions/ItemUpgradeDef.h"
#include "protocol/Form.h"
#include "protocol/UserProfileEntry.h"
#include "reactive/Reactive.h"

namespace kelpo {

// An item that the game has, and what the player has of it.
class InventoryItem final : public ReactiveObject {
 public:
  explicit InventoryItem(const BaseInventoryItemDef& def) : Id(def.Id), Def(def) {}

  const int Id;
  const BaseInventoryItemDef& Def;
  Reactive<bool> IsSelected{this, "IsSelected"};                  // the player wears it
  Reactive<Optional<UserInventoryItemDto>> State{this, "State"};  // absent: not owned
  Computed<bool> IsOwned{this, "IsOwned", [this] { return State().has_value(); }};
  Computed<bool> CanBeUpgraded{this, "CanBeUpgraded", [this] {  // enough cards for the next level
                                 const ItemLevelRequirements* next = NextLevel();
                                 return next != nullptr && State()->Cards >= next->CardsAmount;
                               }};

  // The requirements of the next level. Null at the highest level, and if the player doesn't own the item.
  const ItemLevelRequirements* NextLevel() const {
    if (!IsOwned) return nullptr;
    const List<ItemLevelRequirements>& levels = Def.UpgradeDef().Levels;
    const std::size_t next = State()->Level + std::size_t{1};
    return next < levels.size() ? &levels[next] : nullptr;
  }

  friend bool operator==(const InventoryItem& a, const InventoryItem& b) { return a.Id == b.Id; }
};

}  // namespace kelpo
