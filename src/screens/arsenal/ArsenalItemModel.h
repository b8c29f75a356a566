#pragma once

#include <algorithm>
#include <memory>
#include <string>

#include "client/contexts/InventoryItem.h"
#include "ui/Models.h"

namespace kelpo {

// An item of the arsenal, and what the player has of it. Whoever shows it can ask the arsenal to let him wear
// it, or to make it better.
class ArsenalItemModel final : public ModelBase {
 public:
  explicit ArsenalItemModel(std::shared_ptr<InventoryItem> data) : Data(std::move(data)) {}

  const std::shared_ptr<InventoryItem> Data;
  int Id() const { return Data->Id; }
  InventoryItemType SectionType() const { return Data->Def.ItemType(); }
  const DescriptiveInfo& Info() const { return *Data->Def.Info; }

  Reactive<bool> IsSelected{this, "IsSelected"};  // he wears it
  Computed<bool> IsLocked{this, "IsLocked", [this] { return !Data->IsOwned; }};
  Computed<int> Level{this, "Level", [this] { return IsLocked ? 0 : int{Data->State()->Level}; }};  // from 0
  Computed<bool> IsMaxLevel{this, "IsMaxLevel", [this] { return !IsLocked && Data->NextLevel() == nullptr; }};
  Computed<bool> IsUpgradeAvailable{this, "IsUpgradeAvailable", [this] { return Data->CanBeUpgraded(); }};
  Reactive<int> RequirementLevel{this, "RequirementLevel"};  // of the player; nothing asks for one

  // The cards that he has, and those that the next level takes.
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
  Computed<float> UpgradeBarFillAmount{this, "UpgradeBarFillAmount", [this] {  // 0 of 0 is full
                                         return std::min(1.0f,
                                                         float(CurrentResource) / float(TargetResource));
                                       }};

  const Subject<ArsenalItemModel*> SelectCommand, UpgradeCommand;
  void Select() { SelectCommand.OnNext(this); }
  void Upgrade() { UpgradeCommand.OnNext(this); }
};

}  // namespace kelpo
