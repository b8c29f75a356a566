#pragma once

#include "match/level/ActivityTracker.h"
#include "match/level/Match.h"
#include "presentation/hud/HudProxies.h"

namespace kelpo {

class MainHUDModel;
class MainHUDVignetteModel;
class UIManager;

// Opens the HUD while the match is being played, and keeps it up to date. There is one, for the local player;
// other entities of the world get it by a property of this type.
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
  void UpdateStatusEffects();
  void ReportDeath(const DeathReason& reason) const;

  std::shared_ptr<MainHUDModel> _display;
  std::shared_ptr<MainHUDVignetteModel> _vignette;
};

void RegisterHudProxies();

}  // namespace kelpo
