#include "client/contexts/TitleScreenContext.h"

#include <algorithm>
#include <numeric>

#include "client/login/GameController.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/ChestDef.h"
#include "foundation/Wrapping.h"

namespace kelpo {

Coroutine TitleScreenContext::Initialize() {
  const BaseRoom& room = *Client.Rooms.Room();
  _profile = room.RequestContext<UserProfileContext>();
  _schedule = room.RequestContext<LocationScheduleContext>();
  Follow(_profile->SelectedItems)
      .Subscribe([this](const InventorySlotEntry& slot) {
        PlayerDescriptor = kelpo::PlayerDescriptor::FromInventorySlot(slot);
      })
      .AddTo(Alive);
  co_return;
}

void TitleScreenContext::StartBattle() { Client.Rooms.RoomJoin(RoomTypeCode::MatchMaking); }

void TitleScreenContext::StartTutorial() { Client.Rooms.RoomJoin(RoomTypeCode::Tutorial); }

int TitleScreenContext::CountUpgrades() const {
  return static_cast<int>(std::ranges::count_if(_profile->Items, [](const auto& item) {
    return item->Def.ItemType() != InventoryItemType::Skin && item->CanBeUpgraded;
  }));
}

int TitleScreenContext::CountChests() const {
  const Map<int, int>& chests = _profile->AvailableChests;
  return std::accumulate(chests.begin(), chests.end(), 0,
                         [](int sum, const auto& chest) { return WrapAdd(sum, chest.second); });
}

// The first milestone that the player hasn't reached, or the last one if all are reached.
const ChestBattlePointDef& TitleScreenContext::NextChest() const {
  const ChestBattlePointDef* next = nullptr;
  for (const ChestBattlePointDef& chest : BaseDataFacade::Instance().ChestBattlePointDefs) {
    next = &chest;
    if (chest.BattlePoint > _profile->BattlePointsBP) break;
  }
  return *Checked(next);
}

int TitleScreenContext::PointsOfNextChest() const { return NextChest().BattlePoint; }

std::string TitleScreenContext::IconOfNextChest() const {
  return BaseDataFacade::Instance().ChestDefs[NextChest().ChestId].Info->Icon;
}

}  // namespace kelpo
