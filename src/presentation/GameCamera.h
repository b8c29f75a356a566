#pragma once

#include "engine/picture/Camera.h"
#include "presentation/PlayerView.h"

namespace kelpo {

// Follows the local player and shows more of the arena while he aims far.
class GameCamera final : public AnyView {
 public:
  Property<class PlayerView*> PlayerView{this, "PlayerView"};
  Child<class Camera> Camera{this};

 private:
  static constexpr float CameraSize = 3;

  void Rules(ListenerContext& context) override;
  void OnLateUpdate() override;
  void Zoom(bool isOut);
};

}  // namespace kelpo
