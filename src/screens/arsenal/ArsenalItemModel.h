#pragma once

#include <algorithm>
#include <memory>
#include <string>

#include "client/contexts/InventoryItem.h"
#include "ui/Models.h"

namespace kelpo {

// An item of the arsenal, and its state in the player's inventory. Select asks the arsenal to equip it,
// Upgrade to upgrade it.
class ArsenalItemModel final : public ModelBase {
 public:
  explicit ArsenalItemModel(std::shared_ptr<InventoryItem> data) : Data(std::move(data)) {}

  const std::shared_ptr<InventoryItem> Data;
  int Id() const { return Data->Id; }
  InventoryItemType SectionType() const { return Data->Def.ItemType(); }
  const DescriptiveInfo& Info() const { return *Data->Def.Info; }

  Reactive<bool> IsSelected{this, "IsSelected"};  // it is equipped
  Computed<bool> IsLocked{this, "IsLocked", [this] { return !Data->IsOwned; }};
  Computed<int> Level{this, "Level", [this] { return IsLocked ? 0 : int{Data->State()->Level}; }};  // from 0
  Computed<bool> IsMaxLevel{this, "IsMaxLevel", [this] { return !IsLocked && Data->NextLevel() == nullptr; }};
  Computed<bool> IsUpgradeAvailable{this, "IsUpgradeAvailable", [this] { return Data->CanBeUpgraded(); }};
  // The player's level that it requires; always 0.
  Reactive<int> RequirementLevel{this, "RequirementLevel"};

  // The player's cards for this item, and the number that the next level takes.
  Computed<int> CurrentResource{this, "CurrentResource",
                                [this] { return IsLocked ? 0 : Data->State()->Cards; }};
  Computed<int> TargetResource{this, "TargetResource", [this] {
                                 const ItemLevelRequirements* next = Data->NextLevel();
                                 return next == nullptr ? 0 : next->CardsAmount;
                               }};
  Computed<std::string> UpgradeBarValues{
      this, "UpgradeBarValues", [this] {
        return IsMaxLevel ? "max" : std::to_string(CurrentResource) + "/" + std::to_string(TargetResource);
      }};
  // Full if nothing is needed: 0 / 0 is NaN, for which min returns its first argument.
  Computed<float> UpgradeBarFillAmount{
      this, "UpgradeBarFillAmount",
      [this] { return std::min(1.0f, float(CurrentResource) / float(TargetResource)); }};

  const Subject<ArsenalItemModel*> SelectCommand, UpgradeCommand;
  void Select() { SelectCommand.OnNext(this); }
  void Upgrade() { UpgradeCommand.OnNext(this); }
};

}  // namespace kelpo
