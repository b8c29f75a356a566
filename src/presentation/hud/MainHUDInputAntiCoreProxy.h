#pragma once

#include "presentation/hud/HudProxies.h"
#include "reactive/CompositeDisposable.h"

namespace kelpo {

// Passes the player's input from the HUD to the match.
class MainHUDInputAntiCoreProxy final : public HudProxy<Player, MatchHud>,
                                        public IManagedLifetime,
                                        public IClientPostUpdatable {
  void OnStart() override;
  void OnFinish() override { _subscriptions.Dispose(); }
  void Rules(ListenerContext& context) override;
  void ClientPostUpdate() override;

  class Input& Input() const;
  void SelectWeapon(int index);
  void ReleasePerk(int slot, bool isApplied);
  void TapWhenReady();
  bool IsReadyForTap() const;  // the next tick can make the shot of a tap

  CompositeDisposable _subscriptions;
  int _ticksForTap = 0;  // how much longer the last tap can wait for the weapon
};

}  // namespace kelpo
