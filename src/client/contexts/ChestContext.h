#pragma once

#include <string>
#include <vector>

#include "client/contexts/ContextsManager.h"
#include "client/contexts/UserProfileContext.h"
#include "definitions/StuffDef.h"
#include "protocol/ConnectionMessages.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

// A milestone on the track of battle points.
struct ChestForBattlePointData {
  std::string Name;
  std::string IconName;
  int RequireBattlePoints = 0;
  float Position = 0;  // along the track

  bool operator==(const ChestForBattlePointData&) const = default;
};

// A kind of chest, and how many of it the player has.
struct AvailableChestData {
  int Id = 0;
  std::string IconName;
  std::string SkinName;  // of the skeleton
  int Count = 0;

  bool operator==(const AvailableChestData&) const = default;
};

// What was in an opened chest.
struct ChestRewardData {
  std::string Name;
  std::string IconName;
  int Count = 0;
  bool IsCard = false;  // a card for an item, not the item itself
  StuffTypeCode StuffType{};
  int StuffSubType = -1;  // an InventoryItemType or ResourceType

  bool operator==(const ChestRewardData&) const = default;
};

// The chests that the player has, and the track of battle points that brings new ones.
class ChestContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;
  using Dependencies = ContextTypes<UserProfileContext>;

  Reactive<int> CurrentBattlePoints{this, "CurrentBattlePoints"};
  Reactive<int> MaxBattlePoints{this, "MaxBattlePoints"};
  Reactive<int> TimeLeft{this, "TimeLeft"};  // seconds until the battle points expire
  Reactive<std::vector<ChestForBattlePointData>> ChestForBattlePoints{this, "ChestForBattlePoints"};
  // Has an entry for each kind of chest, also where the player has none.
  Reactive<std::vector<AvailableChestData>> AvailableChests{this, "AvailableChests"};

  // Emits the rewards once, or an error. Several chests may be opened at the same time.
  Observable<std::vector<ChestRewardData>> OpenChest(int chestId);

 private:
  Coroutine Initialize() override;
  void StartCountdown(const ServerTimeS2C&);

  Disposable _countdown;
};

}  // namespace kelpo
