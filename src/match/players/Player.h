#pragma once

#include <tuple>

#include "entities/MSet.h"
#include "entities/Signal.h"
#include "foundation/Rect.h"
#include "match/Actor.h"
#include "match/players/PredictionResolver.h"

namespace kelpo {

class BaseWeapon;
class Collector;
class Enemy;
class IKillAssistanceClient;
class Pickup;
class PlayerState;
class Timer;

enum class PlayerGameState { WaitingForSpawn, Normal };

// A participant on the field.
class Player final : public Actor {
 public:
  static constexpr float Radius = 0.3f;

  Property<class Profile*> Profile{this, "Profile", Replicated | HoldsOwner};
  Property<PlayerGameState> GameState{this, "GameState", Replicated};
  Property<Timer*> RespawnTimer{this, "RespawnTimer", Replicated};
  Property<Vector2> StartPosition{this, "StartPosition", Replicated};  // of this life
  Property<bool> ForceDestroy{this, "ForceDestroy", Replicated};       // goes with the arena
  Property<float> Health{this, "Health", Replicated};
  Property<class StatusEffectHolder*> StatusEffectHolder{this, "StatusEffectHolder", Replicated};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers", Replicated};

  // Movement.
  Property<class SharedBodyAspect*> SharedBodyAspect{this, "SharedBodyAspect", Replicated};
  Property<PlayerState*> ServerState{this, "ServerState", Replicated};
  Property<kelpo::PredictionResolver<PlayerState>*> PredictionResolver{this, "PredictionResolver",
                                                                       Replicated};
  Property<bool> ZoomCameraOut{this, "ZoomCameraOut", Replicated};

  // What he carries, and the collector that takes it.
  Property<int> Kelpos{this, "Kelpos", Replicated};
  Property<bool> IsTransferringKelpos{this, "IsTransferringKelpos", Replicated};
  Property<int> KelposBeforTransfering{this, "KelposBeforTransfering", Replicated};
  Property<Timer*> PackTransferTimer{this, "PackTransferTimer", Replicated};
  Property<Collector*> AvailableCollector{this, "AvailableCollector", Replicated};

  // The perk that he is casting.
  Property<Timer*> CurrentPerkAnimationTimer{this, "CurrentPerkAnimationTimer", Replicated};
  Property<std::uint8_t> CurrentPerkId{this, "CurrentPerkId", Replicated};
  Property<Vector2> CurrentPerkTarget{this, "CurrentPerkTarget", Replicated};

  // Who is after him.
  Property<MSet<Enemy*>*> PassiveEnemies{this, "PassiveEnemies", Replicated};
  Property<MSet<Enemy*>*> AggressiveEnemies{this, "AggressiveEnemies", Replicated};

  Property<class Arena*> Arena{this, "Arena", Replicated};
  Property<class ActivityTracker*> ActivityTracker{this, "ActivityTracker", Replicated};
  Property<MAll<class Profile*>*> Profiles{this, "Profiles", Replicated};

  Signal<> DamageReceived{this, "DamageReceived", 1023};
  Signal<std::tuple<Player*, Collector*, int>> KelposCollected{this, "KelposCollected", 1043};
  Signal<std::tuple<bool, int>> WeaponUsed{this, "WeaponUsed", 1060};

  // Where he is for the server, which decides by this alone. On his own client `Position` is ahead of it.
  Vector2 ServerPosition() const;
  // How he moves: predicted for the player of this client, as the server says for all others.
  PlayerState* CurrentStateToView() const;
  float MaxHealth() const;
  bool CannotAct() const;  // dead, out of play, or held by an effect that isn't his own

  // What he wants, by his input and his weapon.
  Vector2 InputWalkAxis() const;
  Vector2 InputDirection() const;  // has the length 1
  bool IsAutoAiming() const;
  bool IsManualAiming() const;
  bool IsUsingWeapon() const;
  bool IsWeaponAimed() const;  // he faces his aim, not where he walks

  BaseWeapon* CurrentWeapon() const;  // null when the input names none that he has
  BaseWeapon* GetUltimateWeapon() const;

  // How many enemies he draws, and where they are awake, appear and notice him.
  int MaxPassiveEnemies() const;
  int MaxAggressiveEnemies() const;
  Rect ActiveBorder() const;
  Rect EnemySpawnBorder() const;
  Rect EnemyAggrBorder() const;
  void ReaggrEnemiesWithinAggressionRadius();

  // Whether he took it; whoever offered it then removes it.
  bool PickUp(Pickup& pickup);
  bool CanPickUp(const Pickup& pickup) const;
  void StopTransferringKelpos();

  void Hurt(float damage, IKillAssistanceClient& source);
  void Kill(IKillAssistanceClient* killer);  // null: nobody
  void SpawnAt(Vector2 position);
  void Disable();  // puts him out of play, dead, until he spawns
};

}  // namespace kelpo
