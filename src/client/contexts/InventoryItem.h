#pragma once

#include "definitions/BaseDataFacade.h"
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

  // The requirements of the next level. Null at the highest level, if the item can't be upgraded at all, and
  // if the player doesn't own it.
  const ItemLevelRequirements* NextLevel() const {
    if (!IsOwned) return nullptr;
    const ItemUpgradeDef* upgrades = BaseDataFacade::Instance().ItemUpgradeDefs.Find(Def.UpgradeDefId);
    const std::size_t next = State()->Level + std::size_t{1};
    return upgrades != nullptr && next < upgrades->Levels.size() ? &upgrades->Levels[next] : nullptr;
  }

  friend bool operator==(const InventoryItem& a, const InventoryItem& b) { return a.Id == b.Id; }
};

}  // namespace kelpo
