#pragma once

#include <vector>

#include "match/players/Player.h"
#include "presentation/View.h"
#include "presentation/shapes/Interpolators.h"

namespace kelpo {

// While a player casts a perk, it flies from his hands to where it will do its work.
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
