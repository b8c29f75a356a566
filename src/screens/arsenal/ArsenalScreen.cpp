#include "screens/arsenal/ArsenalScreen.h"

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

#include "client/rooms/RoomController.h"
#include "definitions/BaseDataFacade.h"
#include "screens/IconHelper.h"
#include "screens/arsenal/ArsenalItemScreen.h"

namespace kelpo {
namespace {

// Returns the slot in `items` for an item of this type. If the list of perks is too short for `perkSlot`, a
// slot is added at its end.
int& PlaceOf(InventoryItemType type, int perkSlot, InventorySlotEntry& items) {
  switch (type) {
    case InventoryItemType::StandardWeapon:
      return items.WeaponStandard;
    case InventoryItemType::UltimateWeapon:
      return items.WeaponUltimate;
    case InventoryItemType::BackPack:
      return items.Backpack;
    case InventoryItemType::Perk: {
      const std::size_t place = std::min(static_cast<std::size_t>(perkSlot), items.Perks.size());
      if (place == items.Perks.size()) items.Perks.push_back(0);
      return items.Perks[place];
    }
    default:
      throw std::out_of_range("There is no slot for such an item.");
  }
}

}  // namespace

InventoryItemType ArsenalSlotModel::Type() const {
  return ArsenalModel::Types[static_cast<std::size_t>(_section)];
}

std::string ArsenalSlotModel::FindIcon() const {
  InventorySlotEntry items = _arsenal.SelectedItems().DeepClone();
  const auto* def = BaseDataFacade::Instance().InventoryItems.Find(PlaceOf(Type(), _perkSlot, items));
  return def == nullptr ? "" : def->Info->Icon;
}

bool ArsenalSlotModel::IsOpen() const {
  const bool isPerk = Type() == InventoryItemType::Perk;
  return _arsenal.SelectedSection == _section && (!isPerk || _arsenal.CurrentPerkSlot == _perkSlot);
}

int ArsenalSlotModel::CountUpgrades() const {
  int count = 0;
  for (const auto& section : _arsenal.Sections) {
    if (section->SectionType != Type()) continue;
    for (const auto& item : section->Items) count += item->IsUpgradeAvailable;
  }
  return count;
}

void ArsenalSlotModel::Open() {
  _arsenal.CurrentPerkSlot = _perkSlot;
  _arsenal.SelectedSection = _section;
}

void ArsenalModel::OnInitialize() {
  _profile = Checked(_services.Rooms.Room())->RequestContext<UserProfileContext>();
  SelectedItems = _profile->SelectedItems;
  UpdateSections();
  _profile->Items.Changed().Subscribe([this](const auto&) { UpdateSections(); }).AddTo(Alive);
  // In rows of two: the weapons, the perks, the backpack. A section is an index into Types.
  for (const auto& [section, perkSlot] : {std::pair(0, 0), {1, 0}, {3, 0}, {3, 1}, {2, 0}})
    Slots.AddNew(*this, section, perkSlot);
}

void ArsenalModel::OnDispose() {
  _profile->SaveSelectedItems(SelectedItems);
  Slots.Dispose();
  Sections.Dispose();
  _profile = nullptr;
}

void ArsenalModel::UpdateSections() {
  Sections.Dispose();
  for (const InventoryItemType type : Types)
    Sections.AddNew([this](ArsenalSectionModel& section) { AddItems(section); }, type);
}

void ArsenalModel::AddItems(ArsenalSectionModel& section) {
  std::vector<std::shared_ptr<InventoryItem>> items;
  std::ranges::copy_if(_profile->Items, std::back_inserter(items), [&](const auto& item) {
    return item->Def.ItemType() == section.SectionType && !item->Def.IsHiddenInArsenal;
  });
  const auto levelOf = [](const auto& item) { return item->IsOwned ? int{item->State()->Level} : 0; };
  std::ranges::stable_sort(items, std::ranges::greater(), levelOf);
  for (const auto& data : items) {
    ArsenalItemModel& item = section.Items.AddNew(
        [this](ArsenalItemModel& it) { it.IsSelected = SelectedItems().IsSelected(it.Id()); }, data);
    item.SelectCommand.Subscribe([this](const auto* it) { SelectItem(*it); }).AddTo(Alive);
    item.UpgradeCommand.Subscribe([this](const auto* it) { UpgradeItem(*it); }).AddTo(Alive);
  }
}

void ArsenalModel::SelectItem(const ArsenalItemModel& item) {
  InventorySlotEntry items = SelectedItems().DeepClone();
  PlaceOf(item.SectionType(), CurrentPerkSlot, items) = item.Id();
  SelectedItems = items;
  _profile->SaveSelectedItems(items);  // already now, as the connection can break while the screen is open
  for (const auto& section : Sections) {
    for (const auto& it : section->Items) it->IsSelected = items.IsSelected(it->Id());
  }
}

void ArsenalItemViewModel::Open() {
  if (const auto screen = Services.Screens.ShowView<ArsenalItemScreenViewModel>())
    screen->Item = std::static_pointer_cast<ArsenalItemModel>(GetModel());
}

const char* ArsenalSectionViewModel::TitleOf(InventoryItemType type) {
  switch (type) {
    case InventoryItemType::StandardWeapon:
      return "STANDARD_WEAPON";
    case InventoryItemType::UltimateWeapon:
      return "ULTIMATE_WEAPON";
    case InventoryItemType::BackPack:
      return "BACKPACKS";
    case InventoryItemType::Perk:
      return "PERKS";
    default:
      return "";
  }
}

void ArsenalSlotViewModel::OnInitialize() {
  const auto show = [this](const std::string& path) {
    if (path.empty()) return;  // nothing is equipped there
    LoadIcon(Icon, "atlases_icons_menu", IconHelper::FullSpriteName(path));
  };
  Follow(Model->Icon).Subscribe(show).AddTo(Alive);
}

void ArsenalViewModel::OnInitialize() {
  ViewModelBaseWithTopControls::OnInitialize();
  Show(Model->Sections, Sections);
  Show(Model->Slots, Slots);
  const auto show = [this](const std::shared_ptr<const PlayerDescriptor>& player) {
    if (player != nullptr) LoadHero(PlayerRigSkeletonBuilderResult, *player);
  };
  Follow(Model->PlayerDescriptor).Subscribe(show).AddTo(Alive);
}

}  // namespace kelpo
