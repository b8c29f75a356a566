#pragma once

#include <memory>
#include <string>

#include "client/contexts/ContextsManager.h"
#include "client/contexts/LocationScheduleContext.h"
#include "client/contexts/PlayerDescriptor.h"
#include "client/contexts/UserProfileContext.h"
#include "foundation/Link.h"

namespace kelpo {

struct ChestBattlePointDef;

// What the main menu shows, collected from other contexts.
class TitleScreenContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;
  using Dependencies = ContextTypes<UserProfileContext, LocationScheduleContext>;

  Computed<std::string> PlayerName{this, "PlayerName", [this] { return _profile->Name(); }};
  Computed<int> BattleRating{this, "BattleRating", [this] { return _profile->Rating(); }};
  Reactive<std::shared_ptr<const kelpo::PlayerDescriptor>> PlayerDescriptor{this, "PlayerDescriptor"};

  // Numbers on the menu's buttons: items that can be upgraded, chests to open. Those of the shops stay 0, as
  // the shops are closed.
  Computed<int> ArsenalNotificationCount{this, "ArsenalNotificationCount",
                                         [this] { return CountUpgrades(); }};
  Computed<int> ChestNotificationCount{this, "ChestNotificationCount", [this] { return CountChests(); }};
  Reactive<int> ShopNotificationCount{this, "ShopNotificationCount"};
  Reactive<int> SkinsNotificationCount{this, "SkinsNotificationCount"};

  // Progress towards the next chest.
  Computed<int> CurrentChestBattlePointsBP{this, "CurrentChestBattlePointsBP",
                                           [this] { return _profile->BattlePointsBP(); }};
  Computed<int> RequireChestBattlePointsBP{this, "RequireChestBattlePointsBP",
                                           [this] { return PointsOfNextChest(); }};
  Computed<std::string> ChestIcon{this, "ChestIcon", [this] { return IconOfNextChest(); }};

  Computed<int> LocationId{this, "LocationId", [this] { return _schedule->CurrentLocationId(); }};
  // In seconds.
  Computed<int> LocationTimeLeft{this, "LocationTimeLeft", [this] { return _schedule->TimeLeft(); }};

  void StartBattle();
  void StartTutorial();

 private:
  Coroutine Initialize() override;
  int CountUpgrades() const;
  int CountChests() const;
  const ChestBattlePointDef& NextChest() const;
  int PointsOfNextChest() const;
  std::string IconOfNextChest() const;

  Link<UserProfileContext> _profile = nullptr;
  Link<LocationScheduleContext> _schedule = nullptr;
};

}  // namespace kelpo
