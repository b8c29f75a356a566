#pragma once

#include "engine/picture/Camera.h"
#include "presentation/players/PlayerView.h"

namespace kelpo {

// Follows the local player, and zooms out while they aim a weapon with a long range. Sounds are heard from
// where the player stands.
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
  Vector2 TargetShift() const;

  Handle<SceneObject> _listener;
};

}  // namespace kelpo
