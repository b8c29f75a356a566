#pragma once

#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/Component.h"

namespace kelpo {

// Strolls about, comes after a hero that is near, and comes back when it was beaten.
class Zombie final : public Component {
 public:
  Field<float> Speed{this, "Speed", 0.8f};
  Field<int> Health{this, "Health", 2};

  bool IsUp() const { return _isUp; }
  Vector2 Middle() const;  // where to shoot at
  void TakeHit();

 private:
  void OnStart() override;
  void OnUpdate() override;
  Coroutine Appear();
  Coroutine Fall();
  void Attack();
  Vector2 Goal();
  AnimationState& State() const;

  bool _isUp = false;
  int _health = 0;
  float _untilAttack = 0;
  Vector2 _goal;
};

}  // namespace kelpo
