#pragma once

#include <string_view>
#include <tuple>
#include <vector>

#include "entities/Signal.h"
#include "foundation/Circle.h"
#include "match/Actor.h"
#include "match/IKillAssistanceClient.h"
#include "match/ModelPool.h"
#include "match/StepInterfaces.h"
#include "match/enemies/EnemyDescriptor.h"

namespace kelpo {

class Player;
class QuibBody;
struct EnemySettings;
struct EnemySubType;
struct EnemyViewDef;

enum class EnemyState { Walk, Dying, Appearing, Throwing };

// A zombie, controlled by the server.
class Enemy : public Actor,
              public IKillAssistanceClient,
              public IManagedLifetime,
              public IScattered,
              public IPoolable<Enemy>,
              public ISteppable,
              public IPredictionDependent,
              public IClientManagedLifetime {
 public:
  Property<struct EnemyDescriptor> EnemyDescriptor{this, "EnemyDescriptor", Replicated};
  Property<int> WaveNumber{this, "WaveNumber", Replicated};
  Property<ModelPool<Enemy>*> Pool{this, "Pool", Replicated};
  Property<EnemyState> State{this, "State", Replicated};
  Property<float> Health{this, "Health", Replicated};
  Property<Profile*> KilledBy{this, "KilledBy", Replicated};
  Property<Profile*> HittedBy{this, "HittedBy", Replicated};
  Property<class StatusEffectHolder*> StatusEffectHolder{this, "StatusEffectHolder", Replicated};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers", Replicated};

  // The player that it chases, and its movement.
  Property<Player*> TargetPlayer{this, "TargetPlayer", Replicated};
  Property<Vector2> Direction{this, "Direction", Replicated};
  Property<Vector2> Velocity{this, "Velocity", Replicated};
  Property<class NavAspect*> NavAspect{this, "NavAspect", Replicated};
  Circle WanderingCircle;  // where it walks around while it has no target
  bool IsPassive = false;  // true: never chases anybody

  // Set when a weapon throws the enemy back.
  Property<Vector2> ThrowingForce{this, "ThrowingForce", Replicated};
  Property<float> ThrowingDecelerationVelocity{this, "ThrowingDecelerationVelocity", Replicated};
  Property<bool> DyingFromThrow{this, "DyingFromThrow", Replicated};

  Property<class BodyAspect*> BodyAspect{this, "BodyAspect", Replicated};                  // the hitbox
  Property<class BodyAspect*> BodyAspectToStatic{this, "BodyAspectToStatic", Replicated};  // for walking
  Property<class SharedBodyAspect*> SharedBodyAspect{this, "SharedBodyAspect", Replicated};

  Property<class Arena*> Arena{this, "Arena", Replicated};
  Property<class ActivityTracker*> ActivityTracker{this, "ActivityTracker", Replicated};

  Signal<> AttackPerformed{this, "AttackPerformed", 1010};
  Signal<std::tuple<bool, int>> DamageReceived{this, "DamageReceived", 1015};

  // The stats of its kind in its wave. Times are in milliseconds.
  const EnemySubType& SubType() const;
  const EnemyViewDef& ViewDef() const;
  float MaxHealth() const;
  float DamagePerHit() const;
  float MaxSpeed() const;
  int AttackDelay() const;
  int AttackAnimationDurationMs() const;
  float Range() const;
  float Radius() const;

  bool CannotAct() const;
  bool CanReceiveDamage() const;

  // Damages the enemy by a weapon of this participant. With `deferredDie`, a killed enemy begins to die only
  // after the caller has thrown it back and it has come to rest.
  void HitBy(Profile* profile, float damage, bool deferredDie);
  // Tells the views that the enemy was hit. `netId` is the participant whose client has predicted the hit and
  // therefore ignores the server's message, or 0.
  void HurtVisual(int netId, bool fromServer);

  // Makes the enemy chase this player instead of its current target.
  void SetAggressiveTarget(Player& target);
  void LoseTarget();

  Profile* KillAssistTriggeredBy() const override { return nullptr; }

  void OnStart() override;
  void OnFinish() override;
  void OnReturningToGame() override;
  void OnReturningToPool() override;
  void Step() override;
  void ScatteredUpdate() override;

  void OnStartClient() override;
  void OnFinishClient() override;
  void SharedUpdate(UpdateSide side) override;
  int NetPlayerOwner() const override { return 0; }

 protected:
  void OnDie() override;
  // Starts an attack. The damage follows later.
  virtual void PerformAttack();
  void StartAttack();

 private:
  const struct EnemySettings& EnemySettings() const;

  void InitializePhysics();
  void EnablePhysics(bool isEnabled);
  void SetPhysicsPosition(Vector2 position);
  void SetVelocity(Vector2 velocity);
  void OnTouching(const QuibBody& other);

  void Move();
  void StartDieEnemy();
  void UpdateEnabled();
  void UpdateDirection();
  bool ResetIfFinished(std::string_view timer, int ms);  // returns true if it was finished

  // Choosing a target (EnemyTargets.cpp).
  void UpdateTarget();
  bool KeepsPath();
  Player* PickTarget();
  Player* PickPassiveTarget();
  Player* PickAggressiveTarget();
  Player* PickTargetByAggression(const std::vector<Player*>& candidates);
  Player* PlayerOf(const Profile* profile) const;
  void AggrBy(const Profile* profile);
  void HandleLoseTarget();
  void DirectToRandomPoint();
  float CalculateCurrentSpeed() const;

  // Attacking (EnemyAttacks.cpp).
  void TryAttack();
  void UpdateAttacks();
  bool IsInRange(const Player& player) const;
  bool CanHurtTarget() const;
  void HurtPlayer();
  void StrikeBack();

  Vector2 _lastPosition;
  Vector2 _walkVelocity;
  Vector2 _spot;           // where it was when it last got ahead
  int _updatesOnSpot = 0;  // since then
};

}  // namespace kelpo
