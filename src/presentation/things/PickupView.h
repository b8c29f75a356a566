#pragma once

#include <optional>
#include <utility>

#include "match/level/Pickup.h"
#include "presentation/Figure.h"
#include "presentation/PooledView.h"
#include "presentation/shapes/ViewForwardMoveHelper.h"
#include "presentation/things/PickupEffectView.h"

namespace kelpo {

// A pickup: it drops to the ground, and flies to the player who takes it.
class PickupView final : public PooledView<PickupView, Pickup, const DropDef*> {
 public:
  Service<ModelPool<PickupEffectView>> PickupEffects{this, "PickupEffects"};

  static const DropDef* KindOf(const Pickup& pickup) { return &pickup.DropDef(); }

  void OnReturningToGame() override {}  // ShowLife makes it visible

 private:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
  void Rules(ListenerContext& context) override;
  void OnUpdate() override;

  void OnModelChanged(const Pickup* pickup);
  void ShowTaken(const std::pair<bool, Profile*>& taken);
  void ShowLife(bool isDead);
  void Fall();

  std::optional<ViewForwardMoveHelper> _movement;
  float _speed = 0;  // of its fall
};

}  // namespace kelpo
