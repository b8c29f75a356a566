#include "match/weapons/LineOfFire.h"

#include <algorithm>

#include "match/PhysicsHelpers.h"
#include "match/enemies/Enemy.h"
#include "match/level/Obstacle.h"
#include "match/perks/Wall.h"
#include "physics/QuibBody.h"

namespace kelpo {

LineOfFire::LineOfFire(QuibWorld& world, Vector2 from, Vector2 to) {
  for (const QuibBody* body : SimpleRaycast(world, from, to)) {
    if (auto* enemy = dynamic_cast<Enemy*>(body->UserData)) {
      // An enemy has two bodies, and keeps them while it is dying.
      if (enemy->CanReceiveDamage() && std::ranges::find(Enemies, enemy) == Enemies.end())
        Enemies.push_back(enemy);
    } else if (BelongsTo<Obstacle>(*body) || BelongsTo<Wall>(*body)) {
      HasObstacle = true;
    }
  }
  std::ranges::stable_sort(Enemies, {},
                           [&](const Enemy* enemy) { return Vector2::Distance(from, enemy->Position); });
}

}  // namespace kelpo
