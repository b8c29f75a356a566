#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/picture/Sprite.h"
#include "screens/ScreenViewModel.h"
#include "ui/Collections.h"
#include "ui/Command.h"

namespace kelpo {

// An item of the inventory, as the arsenal follows it.
class ArsenalItemModel final : public ModelBase {
 public:
  std::string Name, Description, Icon;
  std::vector<int> Prices;  // of each level
  Reactive<bool> IsSelected{this, "IsSelected"};
  Reactive<bool> IsLocked{this, "IsLocked"};
  Reactive<int> Level{this, "Level"};  // from 0 on
  Reactive<int> CurrentResource{this, "CurrentResource"};
  Reactive<int> TargetResource{this, "TargetResource"};
  Subject<ArsenalItemModel*> SelectCommand, UpgradeCommand;
};

class ArsenalItemScreenModifierModel final : public ModelBase {
 public:
  Reactive<std::string> Name{this, "Name"};
  Reactive<std::string> Icon{this, "Icon"};
  Reactive<std::string> CurrentValue{this, "CurrentValue"};
  Reactive<std::string> ExtraValue{this, "ExtraValue"};
};

class ArsenalItemScreenModel final : public ModelBase {
 public:
  explicit ArsenalItemScreenModel(const ScreenServices& services) : _services(services) {}

  Reactive<std::shared_ptr<ArsenalItemModel>> Item{this, "Item"};
  ModelCollection<ArsenalItemScreenModifierModel> Modifiers;

  Computed<bool> Locked{this, "Locked", [this] { return Item->IsLocked(); }};
  Computed<bool> Selected{this, "Selected", [this] { return Item->IsSelected(); }};
  Computed<int> Level{this, "Level", [this] { return Locked ? 0 : Item->Level + 1; }};
  Computed<bool> IsMaxLevel{this, "IsMaxLevel",
                            [this] { return !Locked && Level >= int(Item->Prices.size()); }};
  Computed<int> CurrentResources{this, "CurrentResources", [this] { return Item->CurrentResource(); }};
  Computed<int> TargetResources{this, "TargetResources", [this] { return Item->TargetResource(); }};
  Computed<int> CurrentSoftCurrency{this, "CurrentSoftCurrency", [this] { return _services.Kelpos(); }};
  Computed<int> NeedSoftCurrency{this, "NeedSoftCurrency", [this] {
                                   return Locked || IsMaxLevel ? 0 : Item->Prices.at(std::size_t(Level()));
                                 }};

 private:
  void OnInitialize() override {
    Follow(Level).Subscribe([this](int level) { ListModifiers(level); }).AddTo(Alive);
  }
  void OnDispose() override { Modifiers.Dispose(); }

  void ListModifiers(int level) {
    Modifiers.Dispose();
    for (const char* stat : {"STAT_DAMAGE_TXT", "STAT_AMMO_TXT", "STAT_DISTANCE_TXT", "STAT_RELOAD_TXT"}) {
      Modifiers.AddNew([&](ArsenalItemScreenModifierModel& it) {
        it.Name = stat, it.CurrentValue = std::to_string(10 + 3 * level);
        if (!IsMaxLevel) it.ExtraValue = std::to_string(13 + 3 * level);
      });
    }
  }

  const ScreenServices& _services;
};

class ArsenalItemScreenModifierViewModel final : public ScreenViewModel<ArsenalItemScreenModifierModel> {
 public:
  using ScreenViewModel::ScreenViewModel;
  Text Name{this, "Name", [this] { return Localize(Model->Name); }};
  Flag HasExtraValue{this, "HasExtraValue", [this] { return !Model->ExtraValue->empty(); }};
};

// One item of the arsenal: its level and price, what it can do, and the buttons to wear or upgrade it.
class ArsenalItemScreenViewModel final : public ScreenViewModel<ArsenalItemScreenModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text Name{this, "Name", [this] { return Localize(Model->Item->Name); }};
  Text Description{this, "Description", [this] { return Localize(Model->Item->Description); }};
  Computed<std::shared_ptr<const Sprite>> Icon{this, "Icon", [this]() -> std::shared_ptr<const Sprite> {
                                                 return Services.Assets.Find<Sprite>(Model->Item->Icon);
                                               }};

  Text SelectButtonsGroup{
      this, "SelectButtonsGroup", [this] {
        return Model->Locked ? "LockedButton" : Model->Selected ? "SelectedText" : "SelectButton";
      }};
  Text SelectButtonLabel{this, "SelectButtonLabel", [this] { return Localize("SELECT_BUTTON"); }};
  Text SelectedTextLabel{this, "SelectedTextLabel", [this] { return Localize("ITEM_SELECTED_LABEL"); }};
  Text UpgradeButtonsGroup{this, "UpgradeButtonsGroup",
                           [this] { return Model->Locked || Model->IsMaxLevel ? "Description" : "Upgrade"; }};
  Text UpgradeLabel{this, "UpgradeLabel", [this] { return Localize("Upgrade"); }};

  Flag EnoughSoftCurrency{this, "EnoughSoftCurrency",
                          [this] { return Model->CurrentSoftCurrency >= Model->NeedSoftCurrency; }};
  Flag EnoughResources{this, "EnoughResources",
                       [this] { return Model->CurrentResources >= Model->TargetResources; }};
  Flag UpgradeAvailable{this, "UpgradeAvailable",
                        [this] { return EnoughSoftCurrency && EnoughResources && !Model->IsMaxLevel; }};
  Text NeedSoftCurrency{this, "NeedSoftCurrency", [this] { return std::to_string(Model->NeedSoftCurrency); }};
  Text LevelCurrentLabel{this, "LevelCurrentLabel", [this] { return std::to_string(Model->Level); }};
  Text LevelNextLabel{this, "LevelNextLabel", [this] { return std::to_string(Model->Level + 1); }};
  Text LevelValues{this, "LevelValues", [this] {
                     return Model->IsMaxLevel
                                ? "max"
                                : fmt::format("{}/{}", Model->CurrentResources(), Model->TargetResources());
                   }};
  Computed<float> LevelFillAmount{
      this, "LevelFillAmount", [this] {
        return Model->IsMaxLevel ? 1 : float(Model->CurrentResources) / float(Model->TargetResources);
      }};
  ViewModelCollection<ArsenalItemScreenModifierViewModel> Modifiers{this, "Modifiers"};

  Command SelectClickHandler{this, "SelectClickHandler", [this] {
                               Model->Item->SelectCommand.OnNext(Model->Item().get());
                               Model->Dispose();
                             }};
  Command UpgradeClickHandler{this, "UpgradeClickHandler",
                              [this] { Model->Item->UpgradeCommand.OnNext(Model->Item().get()); }};

 private:
  void OnInitialize() override { Show(Model->Modifiers, Modifiers); }
};

}  // namespace kelpo
