#pragma once

#include "entities/Interfaces.h"
#include "match/Actor.h"

namespace kelpo {

class BaseWeapon;
class QuibBody;
class QuibWorld;

// A bullet of a PDWeapon. It exists twice: the shooter's client creates and moves its own one at once, the
// server's one hurts the enemies that it touches (see Enemy::OnTouching).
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

  // `shift` moves the start forward.
  void Launch(Vector2 shooter, Vector2 direction, float shift);
  void Fly();  // moves the bullet for one tick; it ends when it hits something or reaches its range
  void MoveOutOfArena();

 protected:
  void OnDie() override;
};

}  // namespace kelpo
