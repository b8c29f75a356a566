#include "match/weapons/Bullet.h"

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "entities/ListenerContext.h"
#include "foundation/Polygon.h"
#include "foundation/Vector2Extention.h"
#include "match/BodyAspect.h"
#include "match/PhysicsHelpers.h"
#include "match/enemies/Enemy.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/LineOfFire.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

const CommonSettings& BulletSettings() { return *BaseDataFacade::Instance().CommonSettings; }

bool IsAlive(const Enemy& enemy) { return !enemy.IsDead && enemy.State != EnemyState::Dying; }

float TickSeconds(const Bullet& bullet) { return bullet.BodyAspect->TesselWorld->DeltaTime; }

}  // namespace

float Bullet::Height() const { return Weapon == nullptr ? 0.5f : Weapon->WeaponDef().Bullet->Height; }
float Bullet::Radius() const { return Weapon->WeaponDef().Bullet->Radius; }
float Bullet::BulletVelocity() const { return Weapon->WeaponDef().Bullet->Velocity; }
float Bullet::DamagePerRound() const { return DamageMultiplier * Weapon->Damage(); }

void Bullet::Initialize(BaseWeapon& weapon, Vector2 position) {
  ++Incarnation;
  Weapon = &weapon;
  OwnerProfile = weapon.Profile;
  Position = position;
  DamageMultiplier = weapon.DamageMultiplier();
}

void Bullet::Launch(Vector2 direction) {
  StartPosition = Position;
  StartPositionRadius = StartRadius;
  Direction = direction;
  Velocity = direction * BulletVelocity();
  BodyAspect->Body->SetPosition(Position);
  BodyAspect->Body->SetLinearVelocity(Velocity);
}

void Bullet::OnStart() {
  BodyAspect->Initialize(false, Position, {CreateCirclePoly(Radius(), 6)});
  QuibBody& body = *BodyAspect->Body;
  body.CollideWithDynamic = false;
  body.CollideWithStatic = false;
  body.CanTouchFilter = [](const QuibBody&, const QuibBody& other) {
    return other.IsStatic() || BelongsTo<Enemy>(other);
  };
  body.OnTouching = [this](QuibBody&, QuibBody& other) { Touch(other); };
}

void Bullet::OnFinish() { BodyAspect->Dispose(); }

void Bullet::OnReturningToGame() {
  FlyDistance = Weapon->ShootDistance();
  IsDead = false;
  MadeHit = false;
  BodyAspect->Body->Enable();
}

void Bullet::OnReturningToPool() {
  Velocity = Vector2::Zero;
  IsDead = true;
  BodyAspect->Body->Disable();
}

void Bullet::Step() {
  if (!IsDead) Fly();
}

void Bullet::Fly() {
  BodyAspect->Body->SetLinearVelocity(Velocity);
  Position = BodyAspect->Body->Position();
}

void Bullet::HitBetween(Vector2 player) {
  for (Enemy* enemy : LineOfFire(*BodyAspect->TesselWorld, player, Position).Enemies) Hit(*enemy);
}

void Bullet::Touch(const QuibBody& touched) {
  if (touched.IsStatic()) return Die();
  Hit(dynamic_cast<Enemy&>(*touched.UserData));
}

void Bullet::Hit(Enemy& enemy) {
  if (IsDead) return;
  if (ShouldHit(enemy)) {
    MadeHit = true;
    enemy.HitBy(OwnerProfile, DamagePerRound(), false);
    enemy.HurtVisual(0, true);  // 0: no client has predicted this hit
  }
  if (!HitsMany()) Die();
}

void BoomerangBullet::Launch(Vector2 direction) {
  Bullet::Launch(direction);
  StartTime = TimersService->GameNow;
  _hit.clear();
  _isComingBack = false;
}

void BoomerangBullet::Fly() {
  const CommonSettings::BoomerangSettings& loop = *BulletSettings().Boomerang;
  const float seconds = std::chrono::duration<float>(TimersService->GameNow() - StartTime()).count();
  const float phase = seconds / (loop.Length / BulletVelocity()) * Mathf::PI;
  if (phase > 2 * Mathf::PI) return Die();
  if (phase > Mathf::PI && !_isComingBack) {
    _isComingBack = true;
    _hit.clear();
  }

  const Vector2 offset = {loop.Length * 0.5f * (1 - Mathf::Cos(phase)), -(loop.Width * Mathf::Sin(phase))};
  const Vector2 target =
      StartPosition() + Vector2Extention::Rotate(offset, Vector2Extention::AngleInDegrees(Direction()));
  Velocity = (target - Position()) / TickSeconds(*this);
  Position = target;
  BodyAspect->Body->SetPosition(target);
  BodyAspect->Body->SetLinearVelocity(Velocity);
}

bool BoomerangBullet::ShouldHit(const Enemy& enemy) {
  if (std::ranges::find(_hit, &enemy) != _hit.end()) return false;
  _hit.push_back(&enemy);
  return true;
}

void SelfGuidedBullet::Launch(Vector2 direction) {
  Bullet::Launch(direction);
  DestroyTimer->Restart(
      std::chrono::duration_cast<TimeSpan>(std::chrono::duration<float>(FlyDistance / BulletVelocity())));
  Target = FindTarget();
}

void SelfGuidedBullet::Fly() {
  if (Target != nullptr && IsAlive(*Target)) TurnTowards(*Target);
  Bullet::Fly();
}

void SelfGuidedBullet::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const SelfGuidedBullet& bullet) { return bullet.DestroyTimer->IsFinished(); })
      .OfRuleName("Rule_SelfGuidedBullet_1")
      .WhenTrue([this] { Die(); });
}

Enemy* SelfGuidedBullet::FindTarget() const {
  const auto distance = [&](const Enemy* enemy) { return Vector2::Distance(Position, enemy->Position); };
  std::vector<Enemy*> enemies = GetAll<Enemy>();
  std::erase_if(enemies,
                [&](const Enemy* enemy) { return !IsAlive(*enemy) || distance(enemy) >= FlyDistance; });
  const auto nearest = std::ranges::min_element(enemies, {}, distance);
  return nearest == enemies.end() ? nullptr : *nearest;
}

void SelfGuidedBullet::TurnTowards(const Enemy& enemy) {
  const float angle = Vector2::SignedAngle(Direction, (enemy.Position() - Position()).Normalized());
  const float maxAngle = BulletSettings().SelfGuidedWeapon->RotateDegreesInMs * TickSeconds(*this) * 1000;
  Direction =
      Vector2Extention::Rotate(Direction, Mathf::Sign(angle) * Mathf::Min(maxAngle, Mathf::Abs(angle)));
  Velocity = Direction() * BulletVelocity();
}

float FoamBlasterBullet::Radius() const {
  return Mathf::Lerp(BulletSettings().FoamBlaster->MinRadius, BulletSettings().FoamBlaster->MaxRadius,
                     Progress());
}

float FoamBlasterBullet::DamagePerRound() const {
  const CommonSettings::FoamBlasterSettings& foam = *BulletSettings().FoamBlaster;
  return DamageMultiplier * Mathf::Lerp(foam.MinDamage, foam.MaxDamage, Progress());
}

void FoamBlasterBullet::Launch(Vector2 direction) {
  Bullet::Launch(direction);
  DamageValueTimer->Restart(std::chrono::duration_cast<TimeSpan>(
      std::chrono::duration<float, std::milli>(BulletSettings().FoamBlaster->TimeTillMaxDamageMs)));
}

void FoamBlasterBullet::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const FoamBlasterBullet& bullet) { return bullet.DamageValueTimer->IsFinished(); })
      .OfRuleName("Rule_FoamBlasterBullet_1")
      .WhenTrue([this] { Die(); });
}

void StraightTrajectoryBullet::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const StraightTrajectoryBullet& bullet) { return bullet.IsFlyDistanceExceeded(); })
      .OfRuleName("Rule_StraightTrajectoryBullet_1")
      .WhenTrue([this] { Die(); });
}

bool StraightTrajectoryBullet::IsFlyDistanceExceeded() const {
  return Vector2::Distance(Position, StartPosition) > FlyDistance - StartPositionRadius;
}

}  // namespace kelpo
