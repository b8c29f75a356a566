#include "client/contexts/ChestContext.h"

#include <stdexcept>

#include "client/login/GameController.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/BaseInventoryItemDef.h"
#include "definitions/ChestDef.h"
#include "definitions/ResourceDef.h"
#include "foundation/LogManager.h"

namespace kelpo {
namespace {

const BaseDataFacade& Defs() { return BaseDataFacade::Instance(); }

std::vector<ChestForBattlePointData> Milestones() {
  std::vector<ChestForBattlePointData> milestones;
  for (const ChestBattlePointDef& milestone : Defs().ChestBattlePointDefs) {
    const ChestDef& chest = Defs().ChestDefs[milestone.ChestId];
    milestones.push_back({chest.Name, chest.Info->Icon, milestone.BattlePoint, milestone.Position});
  }
  return milestones;
}

std::vector<AvailableChestData> ChestsOf(const Map<int, int>& counts) {
  std::vector<AvailableChestData> chests;
  for (const ChestBattlePointDef& milestone : Defs().ChestBattlePointDefs) {
    const ChestDef* chest = Defs().ChestDefs.Find(milestone.Id);  // the milestone's Id, not its ChestId
    if (chest == nullptr) continue;
    chests.push_back({chest->Id, chest->Info->Icon, chest->ChestSkinName, counts.ValueOr(chest->Id, 0)});
  }
  return chests;
}

void Describe(ChestRewardData& reward, const StuffDef& stuff) {
  const auto show = [&](const DescriptiveInfo& info, int subType) {
    reward.Name = info.Name;
    reward.IconName = info.Icon;
    reward.StuffSubType = subType;
  };
  reward.StuffType = static_cast<StuffTypeCode>(stuff.TypeId);
  if (stuff.Is(StuffTypeCode::Inventory)) {
    const BaseInventoryItemDef& def = Defs().InventoryItems[stuff.EntityId];
    show(*def.Info, static_cast<int>(def.ItemType()));
    reward.IsCard = stuff.SlotId == 1;
  } else if (stuff.Is(StuffTypeCode::Resources)) {
    show(*Defs().ResourceDefs[stuff.SlotId].Info, stuff.SlotId);
  }
}

// Returns a reward without name and icon if the definitions lack it.
ChestRewardData RewardOf(const ItemOutOfChest& item) {
  ChestRewardData reward{.Count = item.Amount};
  try {
    Describe(reward, Defs().StuffDefs[item.StuffId]);
  } catch (const std::exception& error) {
    Error(LogOf<ChestContext>(), "Unknown reward", error);
  }
  return reward;
}

}  // namespace

Coroutine ChestContext::Initialize() {
  ChestForBattlePoints = Milestones();
  if (!ChestForBattlePoints->empty()) MaxBattlePoints = ChestForBattlePoints->back().RequireBattlePoints;

  const auto profile = Client.Rooms.Room()->RequestContext<UserProfileContext>();
  Follow(profile->BattlePointsBP)
      .Subscribe([this](int points) { CurrentBattlePoints = points; })
      .AddTo(Alive);
  Follow(profile->AvailableChests)
      .Subscribe([this](const Map<int, int>& counts) { AvailableChests = ChestsOf(counts); })
      .AddTo(Alive);
  Follow(profile->BattlePointsBPExpireTime).Subscribe([this](DateTime) { StartCountdown({}); }).AddTo(Alive);
  Api.HandleMessage(this, &ChestContext::StartCountdown);
  co_return;
}

// Also starts it again when the server's clock has been set.
void ChestContext::StartCountdown(const ServerTimeS2C&) {
  const auto profile = Client.Rooms.Room()->RequestContext<UserProfileContext>();
  _countdown.Dispose();
  _countdown = Run(CountDown([profile] { return profile->BattlePointsBPExpireTime(); }, TimeLeft));
}

Observable<std::vector<ChestRewardData>> ChestContext::OpenChest(int chestId) {
  const Subject<std::vector<ChestRewardData>> rewards;
  Api.HandleAnswer<ChestOpenOperationResponse>(this, [rewards](const ChestOpenOperationResponse& response) {
    if (response.Status != StatusCode::Ok) {
      return rewards.OnError(
          std::make_exception_ptr(std::runtime_error("Something wrong with opening chest!")));
    }
    std::vector<ChestRewardData> items;
    for (const ItemOutOfChest& item : response.Items) items.push_back(RewardOf(item));
    rewards.OnNext(items);
    rewards.OnCompleted();
  });
  Api.OpenChest(chestId);
  return rewards;
}

}  // namespace kelpo
