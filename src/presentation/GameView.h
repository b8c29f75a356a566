#pragma once

#include "presentation/GameCamera.h"
#include "presentation/PlayerViewInformer.h"
#include "presentation/ShowNew.h"

namespace kelpo {

// The root of what is seen of a match: gives every new entity its view.
class GameView final : public AnyView, public ISingleton {
 public:
  Property<GameCamera*> Camera{this, "Camera"};

 private:
  void OnStart() override { Camera = &Create<GameCamera>(); }
  void Rules(ListenerContext& context) override;
};

void RegisterViews();

}  // namespace kelpo
