#include "match/level/Pickup.h"

#include "definitions/BaseDataFacade.h"
#include "match/BodyAspect.h"
#include "match/PhysicsHelpers.h"
#include "match/perks/Magnet.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "physics/QuibBody.h"

namespace kelpo {
namespace {

constexpr float Radius = 1;

}  // namespace

const DropDef& Pickup::DropDef() const { return BaseDataFacade::Instance().DropDefs[DropDefId]; }

void Pickup::OnStart() {
  BodyAspect->InitializeCircle(false, Position, Radius);
  QuibBody& body = *BodyAspect->Body;
  body.CollideWithDynamic = false;
  body.CanTouchFilter = [](const QuibBody&, const QuibBody& other) { return BelongsTo<Player>(other); };
  body.OnTouching = [this](const QuibBody&, const QuibBody& other) {
    auto& player = static_cast<Player&>(*other.UserData);
    if (!player.IsDead && !IsDead && Magnet == nullptr && player.PickUp(*this)) Die();
  };
}

void Pickup::OnFinish() { BodyAspect->Dispose(); }

void Pickup::Step() {
  if (IsDead && Position() == PooledPosition) return;  // most are in the pool
  QuibBody& body = *BodyAspect->Body;
  body.SetLinearVelocity(Velocity);
  Position = body.Position();
}

void Pickup::OnReturningToGame() {
  Velocity = Vector2::Zero;
  BodyAspect->Body->Enable();
  BodyAspect->Body->SetPosition(Position);
  PickedBy = nullptr;
  IsDead = false;
  Enabled = true;
}

void Pickup::OnReturningToPool() {
  BodyAspect->Body->Disable();
  BodyAspect->Body->SetPosition(PooledPosition);
  ++Incarnation;
  Enabled = false;
  IsDead = true;
  PickedBy = nullptr;
  Magnet = nullptr;
}

}  // namespace kelpo
