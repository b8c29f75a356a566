#include "match/weapons/PDBullet.h"

#include "definitions/Configuration.h"
#include "match/PhysicsHelpers.h"
#include "match/enemies/Enemy.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibWorld.h"

namespace kelpo {

void PDBullet::OnStart() {
  Body = &CreateCircleBody(*World, this, false, Position, Weapon->WeaponDef().Bullet->Radius, true);
  Body->IsSensor = true;
  Body->CollideWithDynamic = Body->CollideWithStatic = false;
  Body->CanTouchFilter = [](const QuibBody&, const QuibBody& other) {
    return other.IsStatic() || BelongsTo<Enemy>(other);
  };
  Body->OnTouching = [this](const QuibBody&, const QuibBody& other) {
    if (IsDead) return;
    CollidedWithStatic = other.IsStatic();
    Die();
  };
}

void PDBullet::OnFinish() { World->DestroyBody(std::exchange(Body, nullptr)); }

void PDBullet::Launch(Vector2 shooter, Vector2 direction, float shift) {
  constexpr float Barrel = 0.5f;
  Vector2 hand = shooter + Vector2{0, 0.28f};
  // If an obstacle is right above the player, the bullet would always hit it from the hand.
  const float radius = Weapon->WeaponDef().Bullet->Radius;
  if (!World->QueryCircle(hand, radius, QuibWorld::FilterDynamic).empty()) hand = shooter;
  MadeHit = false;
  CollidedWithStatic = false;
  Direction = direction;
  VelocityToView = direction * Weapon->WeaponDef().Bullet->Velocity;
  Position = hand + direction * (shift + Barrel);
  StartPosition = Position;
  IsDead = false;  // set last: listeners read the properties above

  // Moves through the barrel first, to hit enemies that are at the same place as the player.
  Body->Enable();
  Body->SetPosition(hand);
  Body->SetLinearVelocity((Position() - hand) / World->DeltaTime);
  World->Update(Body, true);
  if (IsDead) return;
  Body->SetPosition(Position);
  Body->SetLinearVelocity(VelocityToView);
}

void PDBullet::Fly() {
  const BaseConfig& config = GlobalConfiguration::Shared();
  const float range = Weapon->ShootDistance() - Weapon->WeaponDef().Bullet->Radius;
  const float rest = Mathf::Abs(Vector2::Distance(StartPosition, Body->Position()) - range);
  const bool isEnd = rest < Body->LinearVelocity().Magnitude() * (float(config.FpsDelta()) / 1000);
  if (isEnd) Body->SetLinearVelocity(Direction() * rest * float(config.ServerFps));
  VelocityToView = Body->LinearVelocity();
  World->Update(Body, true);
  Position = Body->Position();
  if (isEnd) Die();
}

void PDBullet::MoveOutOfArena() {
  ++Incarnation;
  Body->SetLinearVelocity({});
  Position = {100, 100};
  Body->SetPosition(Position);
  Body->Disable();
}

void PDBullet::OnDie() { ExplosionPosition = Body->Position(); }

}  // namespace kelpo
