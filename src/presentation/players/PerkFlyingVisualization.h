#pragma once

#include <vector>

#include "match/players/Player.h"
#include "presentation/View.h"
#include "presentation/shapes/Interpolators.h"

namespace kelpo {

// Shows a perk that flies from the player's hands to its target while it is cast.
class PerkFlyingVisualization final : public View<Player> {
 public:
  Property<class PlayerView*> PlayerView{this, "PlayerView"};

 private:
  void OnStart() override;
  void Rules(ListenerContext& context) override;
  void OnUpdate() override;

  void TakeOff();
  void Land();
  void SetTargetColors();

  Handle<SceneObject> _flying, _landing;
  std::vector<Vector2> _way;
  SmoothLinearInterpolator _progress;
  bool _isPerkFlying = false;
};

}  // namespace kelpo
