#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/contexts/UserProfileContext.h"
#include "foundation/Link.h"
#include "screens/arsenal/ItemIconViewModel.h"
#include "screens/arsenal/StatInfoFormatter.h"

namespace kelpo {

class ArsenalItemScreenModifierModel final : public ModelBase {
 public:
  explicit ArsenalItemScreenModifierModel(StatInfo stat) : Stat(std::move(stat)) {}

  const StatInfo Stat;
};

// One item: its stats, and the price of its next level. The caller that opens the screen sets Item.
class ArsenalItemScreenModel final : public ModelBase {
 public:
  explicit ArsenalItemScreenModel(const ScreenServices& services) : _services(services) {}

  Reactive<std::shared_ptr<ArsenalItemModel>> Item{this, "Item"};
  Computed<int> Level{this, "Level", [this] { return Item->IsLocked ? 0 : Item->Level + 1; }};  // from 1
  Computed<int> NeedSoftCurrency{this, "NeedSoftCurrency", [this] {
                                   const ItemLevelRequirements* next = Item->Data->NextLevel();
                                   return next == nullptr ? 0 : next->KelposAmount;
                                 }};
  Computed<int> CurrentSoftCurrency{this, "CurrentSoftCurrency", [this] { return _profile->SoftCurrency(); }};
  ModelCollection<ArsenalItemScreenModifierModel> Modifiers;

  // Never set: no item costs golden kelpos or has grades.
  Reactive<int> NeedHardCurrency{this, "NeedHardCurrency"};
  Reactive<int> CurrentHardCurrency{this, "CurrentHardCurrency"};
  Reactive<int> Grade{this, "Grade"};
  void BuyResourcesForUpgrade();

 private:
  void OnInitialize() override;
  void OnDispose() override;

  const ScreenServices& _services;
  Link<UserProfileContext> _profile = nullptr;
  Computed<std::vector<StatInfo>> _stats{this, "Stats", [this] { return FindStats(); }};
  std::vector<StatInfo> FindStats() const;
};

class ArsenalItemScreenModifierViewModel final : public ScreenViewModel<ArsenalItemScreenModifierModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text Name{this, "Name", [this] { return Localize(Model->Stat.Info.Name); }};
  Text CurrentValue{this, "CurrentValue", [this] { return Localize(Model->Stat.CurrentValue); }};
  Text ExtraValue{this, "ExtraValue", [this] { return Localize(Model->Stat.NextValue); }};
  Flag HasExtraValue{this, "HasExtraValue", [this] { return !Model->Stat.NextValue.empty(); }};
  ScreenViewModel::Icon Icon{this, "Icon"};

 private:
  void OnInitialize() override;
};

class ArsenalItemScreenViewModel final : public ItemIconViewModel<ArsenalItemScreenModel> {
 public:
  using ItemIconViewModel::ItemIconViewModel;

  Text Name{this, "Name", [this] { return Localize(Model->Item->Info().Name); }};
  Text Description{this, "Description", [this] { return Localize(Model->Item->Info().Description); }};
  ViewModelCollection<ArsenalItemScreenModifierViewModel> Modifiers{this, "Modifiers"};

  Flag IsOwned{this, "IsOwned", [this] { return Model->Level > 0; }};
  Text SelectButtonsGroup{this, "SelectButtonsGroup", [this] {
                            if (Model->Item->IsLocked) return "LockedButton";
                            return Model->Item->IsSelected ? "SelectedText" : "SelectButton";
                          }};
  Flag CanGrow{this, "CanGrow", [this] { return !Model->Item->IsLocked && !Model->Item->IsMaxLevel; }};
  Text LevelCurrentLabel{this, "LevelCurrentLabel", [this] { return std::to_string(Model->Level); }};
  Text LevelNextLabel{this, "LevelNextLabel", [this] { return std::to_string(Model->Level + 1); }};
  Text LevelValues{this, "LevelValues", [this] { return Model->Item->UpgradeBarValues(); }};
  Computed<float> LevelFillAmount{this, "LevelFillAmount",
                                  [this] { return Model->Item->UpgradeBarFillAmount(); }};
  Text NeedSoftCurrency{this, "NeedSoftCurrency", [this] { return std::to_string(Model->NeedSoftCurrency); }};
  Flag NotEnoughSoftCurrency{this, "NotEnoughSoftCurrency",
                             [this] { return Model->NeedSoftCurrency > Model->CurrentSoftCurrency; }};
  Flag UpgradeAvailable{this, "UpgradeAvailable",
                        [this] { return Model->Item->IsUpgradeAvailable && !NotEnoughSoftCurrency; }};

  // The open tab. That of the grades is empty.
  Reactive<std::string> SelectedTab{this, "SelectedTab", "Level"};
  Flag LevelTabSelected{this, "LevelTabSelected", [this] { return SelectedTab() == "Level"; }};
  Flag GradeTabSelected{this, "GradeTabSelected", [this] { return SelectedTab() != "Level"; }};
  Command LevelsTabClickHandler{this, "LevelsTabClickHandler", [this] { SelectedTab = "Level"; }};
  Command GradesTabClickHandler{this, "GradesTabClickHandler", [this] { SelectedTab = "Grade"; }};

  Command SelectClickHandler{this, "SelectClickHandler", [this] { Select(); }};
  Command UpgradeClickHandler{this, "UpgradeClickHandler", [this] { Upgrade(); }};
  Command BuyClickHandler{this, "BuyClickHandler", [this] { Model->BuyResourcesForUpgrade(); }};
  Command CloseClickHandler{this, "CloseClickHandler", [this] { Model->Dispose(); }};

 private:
  void OnInitialize() override;
  void Select();
  void Upgrade();
};

}  // namespace kelpo
