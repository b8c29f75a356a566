#include "client/contexts/UserProfileContext.h"

#include <algorithm>

#include "client/login/GameController.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/RankDef.h"
#include "foundation/LogManager.h"
#include "protocol/PrettyPrint.h"

namespace kelpo {
namespace {

// Returns the last level's experience if there is no next level.
int ExperienceOfNextLevel(int level) {
  const List<RankDef>& levels = BaseDataFacade::Instance().PlayerLevels;
  if (levels.empty()) return 0;
  return levels[std::min(level + std::size_t{1}, levels.size() - 1)].Exp;
}

}  // namespace

Coroutine UserProfileContext::Initialize() {
  Api.HandleMessage(this, &UserProfileContext::OnProfile);
  Api.HandleMessage(this, &UserProfileContext::OnUpgraded);
  Api.GetProfile();
  while (!_isReceived) co_yield 0;
}

void UserProfileContext::OnProfile(const GetProfileResponse& response) {
  _upgradingItem = 0;
  Reset(*response.Diff);
  _isReceived = true;
}

void UserProfileContext::Reset(const UserProfileEntry& profile) {
  Trace(LogOf<UserProfileContext>(), [&] { return "profile: " + PrettyPrint(profile); });

  const auto amountOf = [&](ResourceType type) { return profile.Resources.ValueOr(type, 0); };
  const auto share = [&](Reactive<int>& amount, ResourceType type, const char* name) {
    if (amount.Set(amountOf(type))) Client.Services.SetSharedProperty(name, amount);
  };

  ResetItems(profile);
  Name = Client.User.Name = profile.Name;
  Level = profile.Level;
  CurrentExperience = amountOf(ResourceType::Experience);
  TargetExperience = ExperienceOfNextLevel(profile.Level);
  share(SoftCurrency, ResourceType::Kelpos, "kelpos");
  share(BattlePoints, ResourceType::BattlePoints, "battle_points");
  share(HardCurrency, ResourceType::GoldKelpos, "gold_kelpos");
  BattlePointsBP = amountOf(ResourceType::BattlePointsBP);
  Rating = amountOf(ResourceType::Rating);
  BattlePointsBPExpireTime = profile.ResourceExpireTime.ValueOr(ResourceType::BattlePointsBP, {});
  SelectedItems = profile.InventorySlot.value_or(InventorySlotEntry());
  AvailableChests = profile.Chests;
}

void UserProfileContext::ResetItems(const UserProfileEntry& profile) {
  const InventorySlotEntry slot = profile.InventorySlot.value_or(InventorySlotEntry());
  for (const BaseInventoryItemDef& def : BaseDataFacade::Instance().InventoryItems) {
    const auto known = std::ranges::find(Items, def.Id, [](const auto& item) { return item->Id; });
    const auto item = known != Items.end() ? *known : std::make_shared<InventoryItem>(def);
    const UserInventoryItemDto* state = profile.Inventories.Find(def.Id);
    item->State = state == nullptr ? std::nullopt : Optional<UserInventoryItemDto>(*state);
    item->IsSelected = slot.IsSelected(def.Id);
    if (known == Items.end()) Items.Add(item);
  }
}

// Players who tap twice want only one upgrade, however fast or slow the network is.
void UserProfileContext::UpgradeItem(int itemId) {
  constexpr TimeSpan DoubleTap = 300ms;
  const DateTime now = Client.Services.Clock.Now();
  if (itemId == _upgradingItem || now - _lastUpgrade < DoubleTap) return;
  _upgradingItem = itemId;
  _lastUpgrade = now;
  Api.UpdateInventory(itemId);
}

void UserProfileContext::OnUpgraded(const UpdateInventoryOperationResponse&) { _upgradingItem = 0; }

// SelectedItems changes before the server answers, so that screens show the new items at once and don't save
// the old ones again.
void UserProfileContext::SaveSelectedItems(const InventorySlotEntry& slot) {
  SelectedItems = slot;
  Api.SaveInventorySlots(slot);
}

}  // namespace kelpo
