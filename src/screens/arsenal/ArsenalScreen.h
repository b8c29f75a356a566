#pragma once

#include <memory>
#include <string>

#include "client/contexts/PlayerDescriptor.h"
#include "client/contexts/UserProfileContext.h"
#include "foundation/Link.h"
#include "screens/arsenal/ItemIconViewModel.h"
#include "screens/topcontrols/ViewModelBaseWithTopControls.h"

namespace kelpo {

class ArsenalModel;

// All items of a kind, those of the highest level first.
class ArsenalSectionModel final : public ModelBase {
 public:
  explicit ArsenalSectionModel(InventoryItemType type) : SectionType(type) {}

  const InventoryItemType SectionType;
  ModelCollection<ArsenalItemModel> Items;

 private:
  void OnDispose() override { Items.Dispose(); }
};

// A slot for an equipped item. It opens the section with the items that fit there.
class ArsenalSlotModel final : public ModelBase {
 public:
  ArsenalSlotModel(ArsenalModel& arsenal, int section, int perkSlot)
      : _arsenal(arsenal), _section(section), _perkSlot(perkSlot) {}

  Computed<std::string> Icon{this, "Icon", [this] { return FindIcon(); }};  // of the equipped item
  Computed<bool> IsSelected{this, "IsSelected", [this] { return IsOpen(); }};
  Computed<int> NotificationCount{this, "NotificationCount", [this] { return CountUpgrades(); }};

  InventoryItemType Type() const;
  void Open();

 private:
  std::string FindIcon() const;
  bool IsOpen() const;
  int CountUpgrades() const;

  ArsenalModel& _arsenal;
  const int _section;
  const int _perkSlot;
};

// The player's items, and which of them are equipped. Changes of the equipment are sent to the server when
// the screen is closed.
class ArsenalModel final : public ModelBase {
 public:
  explicit ArsenalModel(const ScreenServices& services) : _services(services) {}

  static constexpr InventoryItemType Types[] = {InventoryItemType::StandardWeapon,
                                                InventoryItemType::UltimateWeapon,
                                                InventoryItemType::BackPack, InventoryItemType::Perk};

  ModelCollection<ArsenalSectionModel> Sections;           // one for each of Types
  Reactive<int> SelectedSection{this, "SelectedSection"};  // the open one
  Reactive<int> CurrentPerkSlot{this, "CurrentPerkSlot"};  // where the next perk goes: 0 or 1
  Reactive<InventorySlotEntry> SelectedItems{this, "SelectedItems"};
  ModelCollection<ArsenalSlotModel> Slots;
  Computed<std::shared_ptr<const kelpo::PlayerDescriptor>> PlayerDescriptor{
      this, "PlayerDescriptor", [this] { return kelpo::PlayerDescriptor::FromInventorySlot(SelectedItems); }};

  void SelectItem(const ArsenalItemModel& item);
  void UpgradeItem(const ArsenalItemModel& item) { _profile->UpgradeItem(item.Id()); }

 private:
  void OnInitialize() override;
  void OnDispose() override;
  void UpdateSections();
  void AddItems(ArsenalSectionModel& section);

  const ScreenServices& _services;
  Link<UserProfileContext> _profile = nullptr;
};

class ArsenalItemViewModel final : public ItemIconViewModel<ArsenalItemModel> {
 public:
  using ItemIconViewModel::ItemIconViewModel;

  Text LevelIndicatorGroup{this, "LevelIndicatorGroup",
                           [this] { return Model->IsLocked ? "Locked" : "Level"; }};
  Text UpgradePanelGroup{this, "UpgradePanelGroup",
                         [this] { return Model->IsLocked ? "LockLabel" : "UpgradeBar"; }};
  Text LevelValue{this, "LevelValue", [this] { return std::to_string(Model->Level + 1); }};
  Command ItemClickHandler{this, "ItemClickHandler", [this] { Open(); }};

 private:
  void OnInitialize() override { LoadIconOf(*Model); }
  void Open();
};

class ArsenalSectionViewModel final : public ScreenViewModel<ArsenalSectionModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text Title{this, "Title", [this] { return Localize(TitleOf(Model->SectionType)); }};
  ViewModelCollection<ArsenalItemViewModel> Items{this, "Items"};

  static const char* TitleOf(InventoryItemType type);

 private:
  void OnInitialize() override { Show(Model->Items, Items); }
};

class ArsenalSlotViewModel final : public ScreenViewModel<ArsenalSlotModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  ScreenViewModel::Icon Icon{this, "Icon"};
  Text Label{this, "Label", [this] { return Localize(ArsenalSectionViewModel::TitleOf(Model->Type())); }};
  Flag NotificationShown{this, "NotificationShown", [this] { return Model->NotificationCount > 0; }};
  Command ClickHandler{this, "ClickHandler", [this] { Model->Open(); }};

 private:
  void OnInitialize() override;
};

class ArsenalViewModel final : public ViewModelBaseWithTopControls<ArsenalModel> {
 public:
  using ViewModelBaseWithTopControls::ViewModelBaseWithTopControls;

  ViewModelCollection<ArsenalSectionViewModel> Sections{this, "Sections"};
  ViewModelCollection<ArsenalSlotViewModel> Slots{this, "Slots"};
  Rig PlayerRigSkeletonBuilderResult{this, "PlayerRigSkeletonBuilderResult"};
  Flag IsShowSkeletonBack{this, "IsShowSkeletonBack", [this] {  // to show the backpack
                            return ArsenalModel::Types[Model->SelectedSection] == InventoryItemType::BackPack;
                          }};

 private:
  void OnInitialize() override;
  bool ShowBackButton() const override { return true; }
  bool ShowCurrencyPanel() const override { return true; }
};

}  // namespace kelpo
