#pragma once

#include "match/Actor.h"

namespace kelpo {

class BaseWeapon;

// A bullet that flies twice: at once for the player who shot it, and where it counts.
class PDBullet final : public Actor {
 public:
  Property<Vector2> StartPosition{this, "StartPosition", Replicated};
  Property<Vector2> Direction{this, "Direction", Replicated};
  Property<Vector2> VelocityToView{this, "VelocityToView", Replicated};
  Property<Vector2> ExplosionPosition{this, "ExplosionPosition", Replicated};  // where it ended
  Property<bool> MadeHit{this, "MadeHit", Replicated};
  Property<bool> CollidedWithStatic{this, "CollidedWithStatic", Replicated};
  Property<class Profile*> OwnerProfile{this, "OwnerProfile", Replicated};
  Property<BaseWeapon*> Weapon{this, "Weapon", Replicated};
};

}  // namespace kelpo
