#pragma once

#include <tuple>

#include "entities/Signal.h"
#include "foundation/Circle.h"
#include "match/Actor.h"
#include "match/IKillAssistanceClient.h"
#include "match/ModelPool.h"
#include "match/enemies/EnemyDescriptor.h"

namespace kelpo {

class Player;

enum class EnemyState { Walk, Dying, Appearing, Throwing };

// A zombie. The server decides all it does.
class Enemy : public Actor, public IKillAssistanceClient {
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

  // Whom it is after, and how it gets there.
  Property<Player*> TargetPlayer{this, "TargetPlayer", Replicated};
  Property<Vector2> Direction{this, "Direction", Replicated};
  Property<Vector2> Velocity{this, "Velocity", Replicated};
  Property<class NavAspect*> NavAspect{this, "NavAspect", Replicated};
  Circle WanderingCircle;
  bool IsPassive = false;

  // Being thrown back.
  Property<Vector2> ThrowingForce{this, "ThrowingForce", Replicated};
  Property<float> ThrowingDecelerationVelocity{this, "ThrowingDecelerationVelocity", Replicated};
  Property<bool> DyingFromThrow{this, "DyingFromThrow", Replicated};

  Property<class BodyAspect*> BodyAspect{this, "BodyAspect", Replicated};                  // is hit
  Property<class BodyAspect*> BodyAspectToStatic{this, "BodyAspectToStatic", Replicated};  // walks
  Property<class SharedBodyAspect*> SharedBodyAspect{this, "SharedBodyAspect", Replicated};

  Property<class Arena*> Arena{this, "Arena", Replicated};
  Property<class ActivityTracker*> ActivityTracker{this, "ActivityTracker", Replicated};

  Signal<> AttackPerformed{this, "AttackPerformed", 1010};
  Signal<std::tuple<bool, int>> DamageReceived{this, "DamageReceived", 1015};

  float Radius() const;
  bool CannotAct() const;
  bool CanReceiveDamage() const;

  // A hit by somebody's weapon. With `deferredDie` a deadly one only counts once the enemy, which the caller
  // then throws back, has come to rest.
  void HitBy(Profile* profile, float damage, bool deferredDie);
  // Tells the views of a hit by this participant.
  void HurtVisual(int netId, bool fromServer);

  // Goes after this player, whatever it was doing.
  void SetAggressiveTarget(Player& target);
  void LoseTarget();

  Profile* KillAssistTriggeredBy() const override { return nullptr; }
};

}  // namespace kelpo
