#pragma once

#include <vector>

#include "entities/Interfaces.h"
#include "match/Actor.h"
#include "match/ModelPool.h"
#include "match/StepInterfaces.h"
#include "match/Timer.h"

namespace kelpo {

class BaseWeapon;
class Enemy;

// A pooled bullet that only the server moves, once per tick. It damages the enemies that it touches.
class Bullet : public Actor, public ISteppable, public IManagedLifetime {
 public:
  static constexpr float StartRadius = 0.6f;  // distance between the player and the bullet's start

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

  float Height() const;  // above the ground; only for drawing
  virtual float Radius() const;
  virtual float DamagePerRound() const;

  // Called for every shot, also with a pooled bullet: first Initialize, then Launch.
  void Initialize(BaseWeapon& weapon, Vector2 position);
  virtual void Launch(Vector2 direction);
  // Hits the enemies between the player and the position where the bullet starts.
  void HitBetween(Vector2 player);

  void OnStart() override;
  void OnFinish() override;
  void OnReturningToGame();
  void OnReturningToPool();
  void Step() final;

 protected:
  Bullet() = default;

  float BulletVelocity() const;
  virtual void Fly();  // moves the bullet for one tick, by default straight on

  virtual bool HitsMany() const { return false; }
  virtual bool ShouldHit(const Enemy&) { return !MadeHit; }

 private:
  void Touch(const class QuibBody& touched);
  void Hit(Enemy& enemy);
};

// Flies a loop. Hits every enemy on its way, once on the way out and once on the way back.
class BoomerangBullet final : public Bullet {
 public:
  Property<TimeSpan> StartTime{this, "StartTime"};
  Property<class TimersService*> TimersService{this, "TimersService"};
  Property<ModelPool<BoomerangBullet>*> Pool{this, "Pool"};

  void Launch(Vector2 direction) override;

 protected:
  void Fly() override;
  void OnDie() override { ReturnToPoolOrDestroy(*this); }
  bool HitsMany() const override { return true; }
  bool ShouldHit(const Enemy& enemy) override;

 private:
  std::vector<const Enemy*> _hit;
  bool _isComingBack = false;
};

// Turns towards the enemy that was nearest when it started.
class SelfGuidedBullet final : public Bullet, public IListener {
 public:
  Property<ModelPool<SelfGuidedBullet>*> Pool{this, "Pool"};
  Property<class TimersService*> TimersService{this, "TimersService"};
  Property<Timer*> DestroyTimer{this, "DestroyTimer"};
  Property<Enemy*> Target{this, "Target"};

  void Launch(Vector2 direction) override;
  void Rules(ListenerContext& context) override;

 protected:
  void Fly() override;
  void OnDie() override { ReturnToPoolOrDestroy(*this); }

 private:
  Enemy* FindTarget() const;
  void TurnTowards(const Enemy& enemy);
};

// Grows while it flies.
class FoamBlasterBullet final : public Bullet, public IListener {
 public:
  Property<ModelPool<FoamBlasterBullet>*> Pool{this, "Pool"};
  Property<Timer*> DamageValueTimer{this, "DamageValueTimer"};

  float Radius() const override;
  float DamagePerRound() const override;

  void Launch(Vector2 direction) override;
  void Rules(ListenerContext& context) override;

 protected:
  void OnDie() override { ReturnToPoolOrDestroy(*this); }

 private:
  float Progress() const { return DamageValueTimer->IsStarted ? DamageValueTimer->Progress() : 0; }
};

// No weapon uses the next two classes.
class StraightTrajectoryBullet final : public Bullet, public IListener {
 public:
  Property<ModelPool<StraightTrajectoryBullet>*> Pool{this, "Pool"};

  void Rules(ListenerContext& context) override;

 protected:
  void OnDie() override { ReturnToPoolOrDestroy(*this); }

 private:
  bool IsFlyDistanceExceeded() const;
};

class CollisionTestFakeBullet final : public Bullet {};

}  // namespace kelpo
