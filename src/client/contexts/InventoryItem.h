#pragma once

#include "definitions/BaseInventoryItemDef.h"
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
  Reactive<bool> IsSelected{this, "IsSelected"};                  // he wears it
  Reactive<Optional<UserInventoryItemDto>> State{this, "State"};  // absent: he doesn't own it
  Computed<bool> IsOwned{this, "IsOwned", [this] { return State().has_value(); }};

  friend bool operator==(const InventoryItem& a, const InventoryItem& b) { return a.Id == b.Id; }
};

}  // namespace kelpo
