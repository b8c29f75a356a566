#pragma once

#include "engine/picture/Camera.h"
#include "presentation/players/PlayerView.h"

namespace kelpo {

// Follows the local player, and shows more of the arena while he aims far. What is heard is heard from where
// he stands.
class GameCamera final : public AnyView, public ISingleton {
 public:
  Property<class PlayerView*> PlayerView{this, "PlayerView"};
  Property<class Match*> Match{this, "Match"};
  Child<class Camera> Camera{this};

 private:
  static constexpr float CameraSize = 3;

  void OnStart() override;
  void Rules(ListenerContext& context) override;
  void OnLateUpdate() override;
  void Zoom(bool isOut);

  Handle<SceneObject> _listener;
};

}  // namespace kelpo
