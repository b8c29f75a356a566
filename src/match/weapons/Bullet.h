#pragma once

#include "match/Actor.h"
#include "match/ModelPool.h"
#include "match/Timer.h"

namespace kelpo {

class BaseWeapon;
class Enemy;

// A bullet that only the server moves.
class Bullet : public Actor {
 public:
  Property<BaseWeapon*> Weapon{this, "Weapon", Replicated};
  Property<Vector2> Direction{this, "Direction", Replicated};
  Property<Vector2> Velocity{this, "Velocity", Replicated};
  Property<class BodyAspect*> BodyAspect{this, "BodyAspect", Replicated};
  Property<class Profile*> OwnerProfile{this, "OwnerProfile", Replicated};
  Property<float> DamageMultiplier{this, "DamageMultiplier", Replicated};
  Property<Vector2> StartPosition{this, "StartPosition", Replicated};
  Property<float> StartPositionRadius{this, "StartPositionRadius", Replicated};
  Property<float> FlyDistance{this, "FlyDistance", Replicated};
  Property<bool> MadeHit{this, "MadeHit", Replicated};

 protected:
  Bullet() = default;
};

// Flies a loop and hits all on its way.
class BoomerangBullet final : public Bullet {
 public:
  Property<TimeSpan> StartTime{this, "StartTime"};
  Property<class TimersService*> TimersService{this, "TimersService"};
  Property<ModelPool<BoomerangBullet>*> Pool{this, "Pool"};
};

// Turns towards the enemy that was nearest when it started.
class SelfGuidedBullet final : public Bullet {
 public:
  Property<ModelPool<SelfGuidedBullet>*> Pool{this, "Pool"};
  Property<class TimersService*> TimersService{this, "TimersService"};
  Property<Timer*> DestroyTimer{this, "DestroyTimer"};
  Property<Enemy*> Target{this, "Target"};
};

// Grows while it flies.
class FoamBlasterBullet final : public Bullet {
 public:
  Property<ModelPool<FoamBlasterBullet>*> Pool{this, "Pool"};
  Property<Timer*> DamageValueTimer{this, "DamageValueTimer"};
};

// No weapon makes one of the last two.
class StraightTrajectoryBullet final : public Bullet {
 public:
  Property<ModelPool<StraightTrajectoryBullet>*> Pool{this, "Pool"};
};

class CollisionTestFakeBullet final : public Bullet {};

}  // namespace kelpo
