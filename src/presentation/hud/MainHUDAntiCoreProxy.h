#pragma once

#include "match/level/ActivityTracker.h"
#include "match/level/Match.h"
#include "presentation/hud/HudProxies.h"

namespace kelpo {

class MainHUDModel;
class MainHUDVignetteModel;
class UIManager;

// Opens the display over the match while that is played, and keeps it true. It is made for the local player;
// everybody in the world finds it by a property.
class MainHUDAntiCoreProxy final : public HudProxy<Player, MatchHud>,
                                   public ISingleton,
                                   public IManagedLifetime {
 public:
  Property<class Match*> Match{this, "Match"};
  Property<class ActivityTracker*> ActivityTracker{this, "ActivityTracker"};
  Service<UIManager> Screens{this, "Screens"};
  Service<struct RoomIdentity> RoomIdentity{this, "RoomIdentity"};

  void Close();

 private:
  void OnStart() override;
  void OnFinish() override { Close(); }
  void Rules(ListenerContext& context) override;

  void SetMatchState(MatchState state);
  void TellCondition();
  void TellDeath(const DeathReason& reason) const;

  std::shared_ptr<MainHUDModel> _display;
  std::shared_ptr<MainHUDVignetteModel> _vignette;
};

void RegisterHudProxies();

}  // namespace kelpo
