#pragma once

#include <memory>
#include <string>

#include "client/contexts/ContextBase.h"
#include "client/contexts/PlayerDescriptor.h"

namespace kelpo {

// What the main menu shows, gathered from the others.
class TitleScreenContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  Reactive<std::string> PlayerName{this, "PlayerName"};
  Reactive<std::shared_ptr<const kelpo::PlayerDescriptor>> PlayerDescriptor{this, "PlayerDescriptor"};
  Reactive<int> BattleRating{this, "BattleRating"};

  Reactive<int> ArsenalNotificationCount{this, "ArsenalNotificationCount"};  // items that can be upgraded
  Reactive<int> ShopNotificationCount{this, "ShopNotificationCount"};
  Reactive<int> SkinsNotificationCount{this, "SkinsNotificationCount"};
  Reactive<int> ChestNotificationCount{this, "ChestNotificationCount"};  // chests to open

  // The way to the next chest.
  Reactive<int> CurrentChestBattlePointsBP{this, "CurrentChestBattlePointsBP"};
  Reactive<int> RequireChestBattlePointsBP{this, "RequireChestBattlePointsBP"};
  Reactive<std::string> ChestIcon{this, "ChestIcon"};

  Reactive<int> LocationId{this, "LocationId"};
  Reactive<int> LocationTimeLeft{this, "LocationTimeLeft"};  // seconds

  void StartBattle();
  void StartTutorial();

 private:
  Coroutine Initialize() override;
};

}  // namespace kelpo
