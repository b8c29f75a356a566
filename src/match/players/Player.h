#pragma once

#include <tuple>

#include "entities/MSet.h"
#include "entities/Signal.h"
#include "foundation/DebugDrawer.h"
#include "foundation/DpsCalculator.h"
#include "foundation/Rect.h"
#include "match/Actor.h"
#include "match/StepInterfaces.h"
#include "match/players/PlayerState.h"
#include "match/players/PredictionResolver.h"

namespace kelpo {

class AntiCore;
class BaseWeapon;
class Collector;
class Enemy;
class IKillAssistanceClient;
class Pickup;
class QuibBody;
class Timer;
struct CollectorInfo;
enum class StatusEffectType : std::int32_t;

enum class PlayerGameState { WaitingForSpawn, Normal };

// A participant's character in the arena, controlled by the server. The participant's own client predicts its
// movement with the same code, and is corrected when the prediction was wrong.
class Player final : public Actor,
                     public IManagedLifetime,
                     public IClientManagedLifetime,
                     public IListener,
                     public IPredictionDependent,
                     public IScattered,
                     public IDebugDrawable {
 public:
  static constexpr float Radius = 0.3f;

  Property<class Profile*> Profile{this, "Profile", Replicated | HoldsOwner};
  Property<PlayerGameState> GameState{this, "GameState", Replicated};
  Property<Timer*> RespawnTimer{this, "RespawnTimer", Replicated};
  Property<Vector2> StartPosition{this, "StartPosition", Replicated};  // where the player last spawned
  Property<bool> ForceDestroy{this, "ForceDestroy", Replicated};       // destroyed with the arena
  Property<float> Health{this, "Health", Replicated};
  Property<class StatusEffectHolder*> StatusEffectHolder{this, "StatusEffectHolder", Replicated};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers", Replicated};

  // Movement.
  Property<class SharedBodyAspect*> SharedBodyAspect{this, "SharedBodyAspect", Replicated};
  Property<PlayerState*> ServerState{this, "ServerState", Replicated};
  Property<kelpo::PredictionResolver<PlayerState>*> PredictionResolver{this, "PredictionResolver",
                                                                       Replicated};
  Property<bool> ZoomCameraOut{this, "ZoomCameraOut", Replicated};

  // The kelpos that the player carries, and their transfer to a collector.
  Property<int> Kelpos{this, "Kelpos", Replicated};
  Property<bool> IsTransferringKelpos{this, "IsTransferringKelpos", Replicated};
  Property<int> KelposBeforTransfering{this, "KelposBeforTransfering", Replicated};
  Property<Timer*> PackTransferTimer{this, "PackTransferTimer", Replicated};
  Property<Collector*> AvailableCollector{this, "AvailableCollector", Replicated};

  // The perk that the player is casting.
  Property<Timer*> CurrentPerkAnimationTimer{this, "CurrentPerkAnimationTimer", Replicated};
  Property<std::uint8_t> CurrentPerkId{this, "CurrentPerkId", Replicated};
  Property<Vector2> CurrentPerkTarget{this, "CurrentPerkTarget", Replicated};

  // Enemies that are chasing this player.
  Property<MSet<Enemy*>*> PassiveEnemies{this, "PassiveEnemies", Replicated};
  Property<MSet<Enemy*>*> AggressiveEnemies{this, "AggressiveEnemies", Replicated};

  Property<class Arena*> Arena{this, "Arena", Replicated};
  Property<class ActivityTracker*> ActivityTracker{this, "ActivityTracker", Replicated};
  Property<MAll<class Profile*>*> Profiles{this, "Profiles", Replicated};

  Signal<> DamageReceived{this, "DamageReceived", 1023};
  Signal<std::tuple<Player*, Collector*, int>> KelposCollected{this, "KelposCollected", 1043};
  Signal<std::tuple<bool, int>> WeaponUsed{this, "WeaponUsed", 1060};

  Service<AntiCore> World{this, "World"};

  std::unique_ptr<PlayerState> ClientState;  // the predicted state; on the server only for bots
  Vector2 PlayerMoveDirection;               // set by the view, for the direction of the figure

  // The position on the server, which alone counts in the match. On a client, `Position` is the predicted one
  // and valid only for the client's own player.
  Vector2 ServerPosition() const;
  // The predicted state for this client's own player, the server's state for all others.
  Link<PlayerState> CurrentStateToView() const;
  float MaxHealth() const;
  bool CannotAct() const;  // dead, disabled, or frozen or stunned by another participant
  // Whether ink reverses the controls. For the player's own client, this ends a bit earlier than the effect,
  // as their input reaches the server later.
  bool IsInked() const;

  // What the player is doing, according to the input and the weapon.
  Vector2 InputWalkAxis() const;
  Vector2 InputDirection() const;  // has the length 1
  bool IsAimingOnTap() const;
  bool IsAutoAiming() const;
  bool IsManualAiming() const;
  bool IsUsingWeapon() const;
  bool IsWeaponAimed() const;  // the player faces the aim, not the walking direction

  Link<BaseWeapon> CurrentWeapon() const;  // null if the input has an invalid index
  Link<BaseWeapon> GetUltimateWeapon() const;

  // How many enemies may chase the player, and the areas around the player in which enemies are active,
  // appear, and notice the player.
  int MaxPassiveEnemies() const;
  int MaxAggressiveEnemies() const;
  Rect ActiveBorder() const;
  Rect EnemySpawnBorder() const;
  Rect EnemyAggrBorder() const;
  void ReaggrEnemiesWithinAggressionRadius();

  // Returns true if the player took it; the caller then removes the pickup.
  bool PickUp(Pickup& pickup);
  bool CanPickUp(const Pickup& pickup) const;
  void StopTransferringKelpos();

  void Hurt(float damage, IKillAssistanceClient& source);
  void Kill(IKillAssistanceClient* killer);  // null: nobody
  void SpawnAt(Vector2 position);
  void Disable();  // dead and out of play until SpawnAt

  void OnStart() override;
  void OnFinish() override;
  void OnStartClient() override;
  void OnFinishClient() override;
  void Rules(ListenerContext& context) override;
  void SharedUpdate(UpdateSide side) override;
  int NetPlayerOwner() const override;
  void ScatteredUpdate() override;
  void Draw(IDebugDrawer& drawer) override;

 protected:
  Vector2 CurrentPosition() const override;
  void OnDie() override;

 private:
  bool IsImmobilizedBy(StatusEffectType effect) const;

  // PlayerMovement.cpp
  static constexpr float DeadZone = 0.1f;  // of the walk axis
  static void Stop(PlayerState& state, QuibBody& body);
  void Move(PlayerState& state, QuibBody& body) const;
  Vector2 Walk(PlayerState& state) const;
  Vector2 VelocityOf(PlayerState& state) const;
  Vector2 ApplyInk(Vector2 axis) const;
  void StepBody(QuibBody& body, bool collideDynamic) const;

  // PlayerPrediction.cpp
  using Predictions = kelpo::PredictionResolver<PlayerState>::Predictions;
  void UpdateOnClient();
  void ResetOnClient();
  void StopAtServerPosition();
  void Aim();
  void AimWhileDead(bool hasJustDied);
  Vector2 DirectionToNearestEnemy(float reach) const;
  void SlideAlongObstacles(QuibBody& body);
  void MeasureDelay();
  bool WillBeOver(const Timer& timer) const;
  void ComparePrediction();
  void CorrectPrediction(const PlayerState& server, const Predictions& predictions);
  void MoveTo(const PlayerState& server, Predictions::const_iterator first,
              Predictions::const_iterator wrong);
  void RepeatSteps(Predictions::const_iterator first, Predictions::const_iterator end);

  // PlayerWeapons.cpp
  void UpdateWeapons(UpdateSide side);
  void StartCasting(int index, Vector2 target);
  void FinishCasting();
  void UpdateDamageMeasurement();

  // PlayerDelivery.cpp
  float DistanceToCollector(const Collector& collector) const;
  void CheckCollectorsAvailability();
  void StartTransferKelpos();
  void StartPackTransfer(const CollectorInfo& collector, TimeSpan delay = {});
  void TransferOnePack();

  // PlayerDeath.cpp
  IKillAssistanceClient* FindCauseOfDeath(IKillAssistanceClient* killer) const;
  void TrackDeath(IKillAssistanceClient* killer);
  void Reset();

  std::string DebugText();

  int _clientLife = -1;  // the Incarnation in the client's last update; -1 if the player was dead
  int _ticksAhead = 0;   // how many ticks the server will have run when it makes this step of the client
  int _delay = 0;        // the same for a step that the client makes now
  int _resumed = 0;      // the client's first step after a pause
  int _castSince = 0;    // the player's tick in which they used the current perk
  DpsCalculator _damageReceived{5s};
  DpsCalculator _damageEmitted{5s};
};

}  // namespace kelpo
