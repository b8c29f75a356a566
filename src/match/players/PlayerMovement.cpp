#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"
#include "foundation/Vector2Extention.h"
#include "match/SharedBodyAspect.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/level/Arena.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibWorld.h"
#include "replication/PackWriter.h"

// The part of Player that handles movement. The client predicts with the same code that the server runs, and
// both must get exactly the same result. What only the client does is in PlayerPrediction.cpp.
namespace kelpo {
namespace {

// Limits the length to 1: a client could send any value.
Vector2 ClampToUnitLength(Vector2 axis) { return Vector2::ClampMagnitude(axis, 1); }

}  // namespace

void Player::SharedUpdate(UpdateSide side) {
  if (side == UpdateSide::Client) return UpdateOnClient();
  _ticksAhead = 0;  // in the server's world, the players of bots run both updates
  UpdateWeapons(side);
  if (IsDead) return;
  QuibBody& body = *SharedBodyAspect->Body;
  if (body.SendDebugInfo) body.UserDebugInfo = DebugText();
  if (CannotAct()) return Stop(*ServerState, body);
  Move(*ServerState, body);
  ServerState->FrameIdx = Profile->Input->FrameIdx();
}

void Player::Move(PlayerState& state, QuibBody& body) const {
  state.Velocity = Walk(state);
  body.SetLinearVelocity(state.Velocity);
  // While something is thrown, the step of the world moves players, too: a new wall can push them out of the
  // arena.
  if (Arena != nullptr) Arena->KeepInside(body, state.Position);
  StepBody(body, true);
  state.Position = ExtensionVector2::Round(body.Position(), 2);
}

void Player::Stop(PlayerState& state, QuibBody& body) {
  state.Velocity = Vector2::Zero;
  body.SetPosition(state.Position);
  body.SetLinearVelocity({});
}

// Turns the player and returns the velocity. The input is rounded here again, because a property keeps its
// old value if the rounded one is almost equal to it.
Vector2 Player::Walk(PlayerState& state) const {
  const BaseWeapon* weapon = CurrentWeapon();
  if (!IsManualAiming() || weapon == nullptr || !weapon->IsPerformingLongAttack)
    state.Direction = state.InputDirectionAxisIfUsingWeapon =
        ClampToUnitLength(PackWriter::AsRead(Profile->Input->DirectionAxis));
  state.WalkAxis = PackWriter::AsRead(Profile->Input->WalkAxisToSend);
  state.IsWeaponAimed = IsWeaponAimed();
  state.Weapon = weapon;
  return VelocityOf(state);
}

// Also turns players who don't aim to where they walk.
Vector2 Player::VelocityOf(PlayerState& state) const {
  const Vector2 axis = ApplyInk(state.WalkAxis);
  if (axis.Magnitude() <= DeadZone) return {};
  const Vector2 heading = axis.Normalized();
  if (!state.IsWeaponAimed) state.Direction = heading;
  float speed = Profile->MoveSpeed();
  if (!state.IsForwardRun) speed *= BaseDataFacade::Instance().PlayerDef->BackwardsSpeed;
  state.IsForwardRun = Vector2::Dot(state.Direction, heading) > 0 || !state.IsWeaponAimed;
  return heading * speed;
}

void Player::StepBody(QuibBody& body, bool collideDynamic) const {
  const Vector2 last = body.Position();
  SharedBodyAspect->World->Update(&body, collideDynamic);
  if (Arena != nullptr) Arena->KeepInside(body, last);
}

Vector2 Player::InputWalkAxis() const { return ApplyInk(Profile->Input->WalkAxisToSend); }

Vector2 Player::ApplyInk(Vector2 axis) const { return IsInked() ? -axis : axis; }

bool Player::IsInked() const {
  const StatusEffectBase* ink = StatusEffectHolder->Find(StatusEffectType::Ink);
  return ink != nullptr && !WillBeOver(*ink->DestroyTimer);
}

Vector2 Player::InputDirection() const {
  const Vector2 axis =
      Profile == nullptr || Profile->Input == nullptr ? Vector2() : Profile->Input->DirectionAxis();
  return Mathf::Approximately(axis.Magnitude(), 0) ? Vector2::Right : axis.Normalized();
}

}  // namespace kelpo
