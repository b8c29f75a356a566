#pragma once

#include "engine/picture/SpriteRenderer.h"
#include "match/level/Obstacle.h"
#include "presentation/PooledView.h"

namespace kelpo {

struct ObstacleDef;

// An obstacle of the arena.
class ObstacleView final : public PooledView<ObstacleView, Obstacle, const ObstacleDef*> {
 public:
  static const ObstacleDef* KindOf(const Obstacle& obstacle) { return &obstacle.ObstacleDef(); }

  void OnReturningToGame() override;

 private:
  Child<SpriteRenderer> Picture{this, "Picture"};

  void OnStart() override;
  void OnUpdate() override;
};

}  // namespace kelpo
