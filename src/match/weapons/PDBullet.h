#pragma once

#include "entities/Interfaces.h"
#include "match/Actor.h"

namespace kelpo {

class BaseWeapon;
class QuibBody;
class QuibWorld;

// A bullet that flies twice: at once for the player who shot it, and where it counts.
class PDBullet final : public Actor, public IManagedLifetime {
 public:
  Property<Vector2> StartPosition{this, "StartPosition", Replicated};
  Property<Vector2> Direction{this, "Direction", Replicated};
  Property<Vector2> VelocityToView{this, "VelocityToView", Replicated};
  Property<Vector2> ExplosionPosition{this, "ExplosionPosition", Replicated};  // where it ended
  Property<bool> MadeHit{this, "MadeHit", Replicated};
  Property<bool> CollidedWithStatic{this, "CollidedWithStatic", Replicated};
  Property<class Profile*> OwnerProfile{this, "OwnerProfile", Replicated};
  Property<BaseWeapon*> Weapon{this, "Weapon", Replicated};
  Service<QuibWorld> World{this, "World"};

  QuibBody* Body = nullptr;

  void OnStart() override;
  void OnFinish() override;

  // `shift`: how far ahead of the others of its burst.
  void Launch(Vector2 shooter, Vector2 direction, float shift);
  void Fly();  // for a tick, straight on until it meets something or its range is used up
  void PutAside();

 protected:
  void OnDie() override;
};

}  // namespace kelpo
