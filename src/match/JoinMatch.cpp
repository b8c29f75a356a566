#include "match/JoinMatch.h"

#include <algorithm>
#include <limits>

#include "entities/Container.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {
namespace {

// The weapons in the profile get the same order: the standard weapon must come first.
std::vector<int> ItemsOf(const InventorySlotEntry& slots) {
  std::vector<int> items = slots.Perks;
  items.insert(items.end(), {slots.WeaponStandard, slots.WeaponUltimate, slots.Backpack});
  std::erase_if(items, [](int item) { return item < 1; });  // an empty slot
  return items;
}

void Fill(ProfileData& info, const UserProfileEntry& account) {
  info.Id = account.Id;
  info.Name = account.Name;
  info.Body = account.InventorySlot->Skin;
  info.Resources = {account.Resources.begin(), account.Resources.end()};
  for (const int item : ItemsOf(*account.InventorySlot))
    info.Inventory->Add(item, account.Inventories.ValueOr(item, {}).Level);
}

}  // namespace

NetId NetIdOf(std::int64_t accountId) {
  const auto id = int(accountId);
  if (id == accountId) return {id};
  return {std::max(id & std::numeric_limits<int>::max(), 1)};  // bots have negative ids, and the server has 0
}

Player& JoinMatch(Container& match, const UserProfileEntry& account) {
  const NetId netId = NetIdOf(account.Id);
  Profile& profile = match.Create<Profile>([&](Profile& it) {
    it.Info = &match.Create<ProfileData>([&](ProfileData& info) { Fill(info, account); });
    it.Results = &match.Create<PlayerScores>([&](PlayerScores& results) { results.Profile = &it; });
    it.Input = &match.Create<Input>([&](Input& input) { input.OwnerId = netId; });
    it.NetId = netId;
  });
  return match.Create<Player>([&](Player& player) {
    player.Profile = &profile;
    player.GameState = PlayerGameState::WaitingForSpawn;
    player.IsDead = true;
  });
}

}  // namespace kelpo
