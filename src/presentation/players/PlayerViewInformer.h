#pragma once

#include "match/Timer.h"
#include "match/level/ActivityTracker.h"
#include "match/players/Player.h"
#include "presentation/View.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "presentation/informers/PlayerInformerWidget.h"

namespace kelpo {

class PerkBase;

// Keeps the name, health and so on above a player up to date.
class PlayerViewInformer final : public View<Player> {
 public:
  Property<class PlayerView*> PlayerView{this, "PlayerView"};
  Property<class ActivityTracker*> ActivityTracker{this, "ActivityTracker"};
  Property<MainHUDAntiCoreProxy*> Hud{this, "Hud"};  // the local player's

  std::string TemplateName() const override { return "prefabs_informers_playerinformer"; }

 private:
  Child<PlayerInformerWidget> Widget{this};

  void OnStart() override;
  void Rules(ListenerContext& context) override;
  void OnUpdate() override;

  void FollowControls();
  void ShowClips();
  void WarnIfOutOfAmmo();
  void ShowPerk(int index);  // negative: none
  void AimPerk(int index, Vector2 axis);
  void ShowScore(const ActivityScoreInfo& info);
  void ShowDeath(const DeathReason& reason);
  void Say(PlayerInformerMessageType type, const std::string& text);

  int _lastAmmo = 0;  // when the player last tried to shoot
};

}  // namespace kelpo
