#include "screens/arsenal/ArsenalItemScreen.h"

#include "client/rooms/RoomController.h"
#include "engine/device/Settings.h"
#include "foundation/LogManager.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

// Publishes the event for this type of item; each has its own.
template <typename TBackPack, typename TPerk, typename TStandardWeapon, typename TUltimateWeapon>
void PublishFor(InventoryItemType type, GameEventBus& events, const auto&... with) {
  switch (type) {
    case InventoryItemType::BackPack:
      return events.Publish(TBackPack(with...));
    case InventoryItemType::Perk:
      return events.Publish(TPerk(with...));
    case InventoryItemType::StandardWeapon:
      return events.Publish(TStandardWeapon(with...));
    case InventoryItemType::UltimateWeapon:
      return events.Publish(TUltimateWeapon(with...));
    default:
      return;
  }
}

}  // namespace

void ArsenalItemScreenModel::OnInitialize() {
  _profile = Checked(_services.Rooms.Room())->RequestContext<UserProfileContext>();
  const auto show = [this](const std::vector<StatInfo>& stats) {
    Modifiers.Dispose();
    for (const StatInfo& stat : stats) Modifiers.AddNew(stat);
  };
  Follow(_stats).Subscribe(show).AddTo(Alive);
}

void ArsenalItemScreenModel::OnDispose() {
  Modifiers.Dispose();
  _profile = nullptr;
}

std::vector<StatInfo> ArsenalItemScreenModel::FindStats() const {
  const Optional<UserInventoryItemDto>& owned = Item->Data->State;
  return GetGameItemStatInfos(Item->Data->Def, owned.has_value() ? owned->Level : 0, !owned.has_value());
}

void ArsenalItemScreenModel::BuyResourcesForUpgrade() {
  Error(LogOf<ArsenalItemScreenModel>(), "Not implemented");
}

void ArsenalItemScreenModifierViewModel::OnInitialize() {
  LoadIcon(Icon, "atlases_icons_stats", IconHelper::FixSpriteName(Model->Stat.Info.Icon));
}

void ArsenalItemScreenViewModel::OnInitialize() {
  Show(Model->Modifiers, Modifiers);
  const auto show = [this](const std::shared_ptr<ArsenalItemModel>& item) {
    if (item != nullptr) LoadIconOf(*item);
  };
  Follow(Model->Item).Subscribe(show).AddTo(Alive);
}

void ArsenalItemScreenViewModel::Select() {
  if (Services.Settings.FindInt("GameStartCount") == 1) {
    PublishFor<GameViewEventBackPackSelectButtonClick, GameViewEventPerkSelectButtonClick,
               GameViewEventStandardWeaponSelectButtonClick, GameViewEventUltimateWeaponSelectButtonClick>(
        Model->Item->SectionType(), Services.Events);
  }
  Model->Item->Select();
  Model->Dispose();
}

void ArsenalItemScreenViewModel::Upgrade() {
  const ServiceValues what{{"upgrade_level", int{Model->Level}},
                           {"gun_name", std::string(Model->Item->Info().Name)},
                           {"kelpos_cost", int{Model->NeedSoftCurrency}}};
  PublishFor<GameViewEventBackPackUpgradeButtonClick, GameViewEventPerkUpgradeButtonClick,
             GameViewEventStandardWeaponUpgradeButtonClick, GameViewEventUltimateWeaponUpgradeButtonClick>(
      Model->Item->SectionType(), Services.Events, IGameEventWithParams{what});
  Model->Item->Upgrade();
}

}  // namespace kelpo
