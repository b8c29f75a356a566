#pragma once

#include <string>

#include "client/contexts/ContextBase.h"
#include "client/contexts/InventoryItem.h"
#include "protocol/ProfileMessages.h"
#include "ui/Collections.h"

namespace kelpo {

// The player's own profile. After each change the server sends the whole profile again, which replaces all
// values here.
class UserProfileContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  Reactive<std::string> Name{this, "Name"};
  Reactive<int> Level{this, "Level"};
  Reactive<int> CurrentExperience{this, "CurrentExperience"};
  Reactive<int> TargetExperience{this, "TargetExperience"};  // to reach the next level
  Reactive<int> Rating{this, "Rating"};
  Reactive<int> SoftCurrency{this, "SoftCurrency", -1};  // kelpos
  Reactive<int> HardCurrency{this, "HardCurrency", -1};  // golden kelpos
  Reactive<int> BattlePoints{this, "BattlePoints", -1};
  Reactive<int> BattlePointsBP{this, "BattlePointsBP"};  // on the chest track; these expire
  Reactive<DateTime> BattlePointsBPExpireTime{this, "BattlePointsBPExpireTime"};  // by the server's clock
  Reactive<InventorySlotEntry> SelectedItems{this, "SelectedItems"};
  Reactive<Map<int, int>> AvailableChests{this, "AvailableChests"};  // how many of each, by chest id
  Collection<InventoryItem> Items;  // all items of the game, in the definitions' order

  void Reset(const UserProfileEntry& profile);

  // Ignored for 0.3 s after the last upgrade, and until the server has answered the last request for this
  // item.
  void UpgradeItem(int itemId);
  void SaveSelectedItems(const InventorySlotEntry& slot);

 private:
  Coroutine Initialize() override;
  void OnProfile(const GetProfileResponse& response);
  void OnUpgraded(const UpdateInventoryOperationResponse& response);
  void ResetItems(const UserProfileEntry& profile);

  bool _isReceived = false;
  int _upgradingItem = 0;  // 0: none
  DateTime _lastUpgrade{};
};

}  // namespace kelpo
