#pragma once

#include "presentation/GameCamera.h"
#include "presentation/GameObjectManager.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"

namespace kelpo {

// The root of all views of a match.
class GameView final : public AnyView, public ISingleton {
 public:
  Property<class GameObjectManager*> GameObjectManager{this, "GameObjectManager"};
  Property<MainHUDAntiCoreProxy*> Hud{this, "Hud", OwnsContent};  // the local player's

 private:
  void OnStart() override;
  void Rules(ListenerContext& context) override;
  template <typename TView>
  void ProvidePool();
};

// Registers all view classes. To be called at the start of the program.
void RegisterViews();

}  // namespace kelpo
