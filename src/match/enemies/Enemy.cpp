#include "match/enemies/Enemy.h"

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/EnemySettings.h"
#include "definitions/EnemyViewDef.h"
#include "definitions/PlayerDef.h"
#include "match/BodyAspect.h"
#include "match/NamedTimers.h"
#include "match/PhysicsHelpers.h"
#include "match/SharedBodyAspect.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/EnemyTimers.h"
#include "match/enemies/NavAspect.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/Bullet.h"
#include "match/weapons/FlameThrowerWeapon.h"
#include "match/weapons/PDBullet.h"
#include "match/weapons/PDWeapon.h"
#include "pathfinding/PathAgent.h"
#include "physics/QuibBody.h"

namespace kelpo {
namespace {

constexpr float MinThrowingForce = 0.1f;  // a weaker force doesn't move it

// Returns the PDBullet that the body belongs to, or null if there is none or it has already hit something.
PDBullet* FlyingBullet(const QuibBody& body) {
  if (!BelongsTo<PDBullet>(body)) return nullptr;
  auto* const bullet = static_cast<PDBullet*>(body.UserData);
  return bullet->MadeHit || bullet->CollidedWithStatic ? nullptr : bullet;
}

}  // namespace

const EnemySettings& Enemy::EnemySettings() const { return Arena->Match->EnemySettings(); }

const EnemySubType& Enemy::SubType() const {
  return EnemySettings().GetEnemySubType(EnemyDescriptor->EnemyTypeId, EnemyDescriptor->EnemySubTypeId);
}

const EnemyViewDef& Enemy::ViewDef() const { return SubType().EnemyViewDef(); }

float Enemy::MaxHealth() const {
  return SubType().GetMaxHealth(EnemySettings(), WaveNumber) *
         Arena->Match->PlayerStrengthParameters->value().EnemyHealthModifier;
}

float Enemy::DamagePerHit() const {
  return SubType().GetDamagePerHit(EnemySettings(), WaveNumber) *
         Arena->Match->PlayerStrengthParameters->value().EnemyDamageModifier;
}

float Enemy::MaxSpeed() const { return SubType().GetMaxSpeed(EnemySettings(), WaveNumber); }
int Enemy::AttackDelay() const { return SubType().GetAttackDelay(EnemySettings(), WaveNumber); }
float Enemy::Range() const { return SubType().GetRange(EnemySettings(), WaveNumber); }

int Enemy::AttackAnimationDurationMs() const {
  return std::min(ViewDef().AttackAnimationDurationMs, AttackDelay());
}

float Enemy::Radius() const { return ViewDef().ColliderRadius * ViewDef().Scale; }

bool Enemy::CannotAct() const {
  return IsDead || !Enabled || State == EnemyState::Appearing ||
         StatusEffectHolder->IsActive(StatusEffectType::Freeze) ||
         StatusEffectHolder->IsActive(StatusEffectType::Stun);
}

bool Enemy::CanReceiveDamage() const { return Enabled && !IsDead && State != EnemyState::Dying; }

// Lifetime

void Enemy::OnStart() {
  NavAspect->InitializeDynamic(Position);
  InitializePhysics();
}

void Enemy::OnFinish() {
  NavAspect->Dispose();
  BodyAspect->Dispose();
  BodyAspectToStatic->Dispose();
}

void Enemy::OnReturningToGame() {
  EnablePhysics(true);
  SetPhysicsPosition(Position);
  // Discards the path of the previous life.
  NavAspect->PathAgent->Update(Position);
  NavAspect->PathAgent->SetDestination(Position);
  _walkVelocity = Vector2::Zero;
  _lastPosition = Position;
  const auto& behaviour = BaseDataFacade::Instance().CommonSettings->EnemyBehaviour;
  WanderingCircle = {Position, behaviour->RadiusNearCollector};
  TargetPlayer = PickTarget();
  Health = MaxHealth();
  IsDead = false;
  Enabled = true;
  State = EnemyState::Appearing;
  NamedTimers->Start(EnemyTimers::Appear);
}

void Enemy::OnReturningToPool() {
  EnablePhysics(false);
  ++Incarnation;
  LoseTarget();
  StatusEffectHolder->ClearAllEffects();
  for (const std::string_view timer :
       {EnemyTimers::DeathDelay, EnemyTimers::Hit, EnemyTimers::Disable, EnemyTimers::AttackAnimation,
        EnemyTimers::AttackOnHit, EnemyTimers::DamageAnimation}) {
    NamedTimers->Reset(timer);
  }
  Enabled = false;
  SetVelocity(Vector2::Zero);
  SetPhysicsPosition(PooledPosition);
  Position = PooledPosition;
  IsDead = true;
  DyingFromThrow = false;
  HittedBy = nullptr;
  KilledBy = nullptr;
}

void Enemy::OnDie() {
  ReturnToPoolOrDestroy(*this);
  LoseTarget();
}

void Enemy::HitBy(Profile* profile, float damage, bool deferredDie) {
  if (!CanReceiveDamage()) return;
  const float health = Mathf::MoveTowards(Health, 0, damage);
  if (health < Health) {
    Health = health;
    HittedBy = profile;
    if (health > 0) {
      AggrBy(profile);
    } else {
      LoseTarget();
      KilledBy = profile;
      ActivityTracker->ZombieKilled(PlayerOf(profile), *this);
      if (deferredDie) {
        DyingFromThrow = true;
      } else {
        StartDieEnemy();
      }
    }
  }
  if (Health > 0) StrikeBack();
}

void Enemy::HurtVisual(int netId, bool fromServer) {
  if (CanReceiveDamage()) DamageReceived.Call({fromServer, netId});
}

void Enemy::StartDieEnemy() {
  EnablePhysics(false);
  State = EnemyState::Dying;
  NamedTimers->Start(EnemyTimers::DeathDelay);
}

// Physics. The enemy has two bodies: one is the hitbox, the other one walks and collides only with obstacles.

void Enemy::InitializePhysics() {
  BodyAspect->Initialize(false, Position, *ViewDef().Polygon);
  QuibBody& hitBox = *BodyAspect->Body;
  hitBox.CanTouchFilter = [](const QuibBody&, const QuibBody& other) {
    return BelongsTo<PDBullet>(other) || BelongsTo<Bullet>(other) || BelongsTo<FlameThrowerWeapon>(other);
  };
  hitBox.OnTouching = [this](const QuibBody&, const QuibBody& other) { OnTouching(other); };

  BodyAspectToStatic->InitializeCircle(false, Position, Radius());
  BodyAspectToStatic->Body->NoticesDynamic = false;
}

void Enemy::EnablePhysics(bool isEnabled) {
  BodyAspect->Body->IsEnabled = isEnabled;
  BodyAspectToStatic->Body->IsEnabled = isEnabled;
}

void Enemy::SetPhysicsPosition(Vector2 position) {
  BodyAspect->Body->SetPosition(position);
  BodyAspectToStatic->Body->SetPosition(position);
}

void Enemy::SetVelocity(Vector2 velocity) {
  BodyAspectToStatic->Body->SetLinearVelocity(velocity);
  Velocity = velocity;
}

// Handles only PDBullets: other bullets damage the enemy themselves.
void Enemy::OnTouching(const QuibBody& other) {
  PDBullet* const bullet = FlyingBullet(other);
  if (IsDead || bullet == nullptr) return;
  Profile& shooter = *bullet->OwnerProfile;
  HitBy(&shooter, bullet->Weapon->Damage(), false);
  HurtVisual(shooter.NetId->Id, true);
  bullet->MadeHit = true;
}

// Updates

void Enemy::Step() {
  if (IsDead) return;
  const bool hasAppeared = ResetIfFinished(EnemyTimers::Appear, ViewDef().AppearAnimationDurationMs);
  if (hasAppeared && State == EnemyState::Appearing) State = EnemyState::Walk;
  if (ResetIfFinished(EnemyTimers::DeathDelay, ViewDef().DeathDelay)) {
    Arena->OpenChestAt(SubType().ChestDef(), Position);
    Die();
    return;
  }
  if (CannotAct()) {
    SetVelocity(Vector2::Zero);
    ThrowingForce = Vector2::Zero;
  } else {
    UpdateAttacks();
    if (ResetIfFinished(EnemyTimers::Disable, BaseDataFacade::Instance().PlayerDef->PlayerSpawnDelayMs))
      Enabled = false;
    if (State != EnemyState::Dying) Move();
  }
  if (DyingFromThrow && State != EnemyState::Dying && ThrowingForce->Magnitude() <= MinThrowingForce)
    StartDieEnemy();
}

void Enemy::Move() {
  const bool isThrown = ThrowingForce->Magnitude() > MinThrowingForce;
  BodyAspectToStatic->Body->IsSensor = isThrown;
  if (isThrown) {
    SetVelocity(ThrowingForce);
    ThrowingForce = ThrowingForce * ThrowingDecelerationVelocity;
    State = EnemyState::Throwing;
  } else {
    SetVelocity(CannotAct() ? Vector2::Zero : _walkVelocity);
    State = EnemyState::Walk;
  }
  // A wall may have pushed it while it couldn't act, and may be gone by now.
  QuibBody& body = *BodyAspectToStatic->Body;
  if (body.NearWithStatic()) Arena->KeepInside(body, Position);
  Position = body.Position();
  BodyAspect->Body->SetPosition(Position);
}

void Enemy::ScatteredUpdate() {
  if (IsDead || DyingFromThrow || State == EnemyState::Dying || State == EnemyState::Appearing) return;
  UpdateEnabled();
  if (CannotAct()) return;
  UpdateDirection();
  UpdateTarget();
  TryAttack();
}

// Disables the enemy when no player has been near for a while.
void Enemy::UpdateEnabled() {
  const bool isSomebodyNear = std::ranges::any_of(GetAll<Player>(), [this](const Player* player) {
    return !player->IsDead && player->ActiveBorder().Contains(Position);
  });
  if (isSomebodyNear) {
    Enabled = true;
    NamedTimers->Reset(EnemyTimers::Disable);
  } else if (!NamedTimers->IsInProgress(EnemyTimers::Disable)) {
    NamedTimers->Start(EnemyTimers::Disable);
  }
}

// Turns the enemy to where it walks, except during an attack.
void Enemy::UpdateDirection() {
  const Vector2 moved = Position() - _lastPosition;
  if (moved.Magnitude() <= 0.001f || State == EnemyState::Throwing ||
      NamedTimers->IsInProgress(EnemyTimers::Hit)) {
    return;
  }
  Direction = moved.Normalized();
  _lastPosition = Position;
}

bool Enemy::ResetIfFinished(std::string_view timer, int ms) {
  if (!NamedTimers->IsFinished(timer, ms)) return false;
  NamedTimers->Reset(timer);
  return true;
}

// On a client, the body collides only with the bullets that this client's player has shot.

void Enemy::OnStartClient() {
  SharedBodyAspect->InitializeClient(false, Position, *ViewDef().Polygon);
  QuibBody& body = *SharedBodyAspect->BodyClient;
  body.CanTouchFilter = [](const QuibBody&, const QuibBody& other) { return BelongsTo<PDBullet>(other); };
  body.OnTouching = [this](const QuibBody&, const QuibBody& other) {
    PDBullet* const bullet = FlyingBullet(other);
    if (bullet == nullptr) return;
    HurtVisual(bullet->OwnerProfile->NetId->Id, false);
    bullet->MadeHit = true;
  };
}

void Enemy::OnFinishClient() { SharedBodyAspect->FinishClient(); }

void Enemy::SharedUpdate(UpdateSide side) {
  if (side == UpdateSide::Server || SharedBodyAspect->BodyClient == nullptr)
    return;  // the message about its start was lost
  QuibBody& body = *SharedBodyAspect->BodyClient;
  body.IsEnabled = !IsDead && State != EnemyState::Dying;
  if (body.IsEnabled) body.SetPosition(Position);
}

}  // namespace kelpo
