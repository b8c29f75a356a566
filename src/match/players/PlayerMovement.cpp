#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"
#include "entities/Container.h"
#include "foundation/Vector2Extention.h"
#include "match/AntiCore.h"
#include "match/PhysicsHelpers.h"
#include "match/SharedBodyAspect.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/level/Arena.h"
#include "match/level/Obstacle.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibWorld.h"
#include "replication/PackWriter.h"

// The part of Player that handles movement. The client predicts with the same code that the server runs, and
// both must get exactly the same result.
namespace kelpo {
namespace {

constexpr float DeadZone = 0.1f;  // of the walk axis

// Limits the length to 1: a client could send any value.
Vector2 ClampToUnitLength(Vector2 axis) { return Vector2::ClampMagnitude(axis, 1); }

}  // namespace

void Player::SharedUpdate(UpdateSide side) {
  const bool isClient = side == UpdateSide::Client;
  if (isClient && ClientState == nullptr) return;  // the message about the player's start was lost
  PlayerState& state = isClient ? *ClientState : *ServerState;
  // Before the weapons, or the first shot of a new life would start where the player has died. After an
  // interruption of the network, a client may learn of the death and the new life at once.
  const int life = IsDead ? -1 : Incarnation();
  const bool hasLifeChanged = isClient && std::exchange(_clientLife, life) != life;
  if (hasLifeChanged && !IsDead) Reset(true);
  if (isClient) MeasureDelay();
  _ticksAhead = isClient ? _delay : 0;
  if (isClient) Aim(state);
  UpdateWeapons(side);

  // Sends no walking or tapping while the player can't act: the server knows earlier when this is over, and
  // must not use old input then.
  if (isClient && CannotAct()) {
    Profile->Input->WalkAxisToSend = Vector2::Zero;
    Profile->Input->TappedInLastFrame = false;
  }
  if (IsDead) {
    if (isClient) AimWhileDead(hasLifeChanged);
    return;
  }

  QuibBody& body = *(isClient ? SharedBodyAspect->BodyClient : SharedBodyAspect->Body);
  if (body.SendDebugInfo) body.UserDebugInfo = DebugText();
  if (CannotAct()) {
    if (isClient) {  // the server stopped the player some frames ago
      state.Position = ExtensionVector2::Round(ServerPosition(), 2);
      state.IsForwardRun = ServerState->IsForwardRun;
      PredictionResolver->Clear();  // or a correction after the stop would repeat steps from before it
    }
    state.Velocity = Vector2::Zero;
    body.SetPosition(state.Position);
    body.SetLinearVelocity({});
    return;
  }

  if (isClient) SlideAlongObstacles(body);
  state.Velocity = Walk(state);
  body.SetLinearVelocity(state.Velocity);
  // While something is thrown, the step of the world moves players, too: a new wall can push them out of the
  // arena.
  if (Arena != nullptr) Arena->KeepInside(body, state.Position);
  StepBody(body, true);
  state.Position = ExtensionVector2::Round(body.Position(), 2);
  state.FrameIdx = isClient ? World->CurrentFrameId : Profile->Input->FrameIdx();
  if (isClient) ComparePrediction();
}

// The client uses the aim as the server will read it, so that both sides have the same value. Between fights,
// players aim where they walk: after the last shot, they would otherwise turn back to it whenever they stop.
void Player::Aim(const PlayerState& state) {
  const Input& input = *Profile->Input;
  Vector2 direction = input.DirectionAxis;
  const BaseWeapon* weapon = CurrentWeapon();
  if (weapon != nullptr && !IsManualAiming() && !weapon->IsPerformingLongAttack && !CannotAct()) {
    const Vector2 way = ApplyInk(input.WalkAxis);
    const bool isPointed = !input.IsAutoAimHeld && !input.TapDirection.Equals({});
    if (IsAutoAiming()) {
      direction = isPointed ? input.TapDirection : DirectionToNearestEnemy(state, 2 * weapon->Range());
    } else if (!weapon->CooldownDelay->IsInProgress() && way.Magnitude() > DeadZone) {
      direction = way.Normalized();
    }
  }
  Profile->Input->DirectionAxis = PackWriter::AsRead(direction);
}

// A new life begins on the server some ticks earlier, and there the player already faces the last aim. The
// client needs to know it, as players don't turn during a long attack, which they can begin at once.
void Player::AimWhileDead(bool hasJustDied) {
  Property<Vector2>& aim = Profile->Input->DirectionAxis;
  if (hasJustDied) aim.Report(aim);  // the server has released the controls
  ClientState->InputDirectionAxisIfUsingWeapon = aim;
}

Vector2 Player::DirectionToNearestEnemy(const PlayerState& state, float reach) const {
  const Enemy* nearest = nullptr;
  float shortest = reach * reach;
  for (const Enemy* enemy : GetAll<Enemy>()) {
    if (enemy->IsDead || !enemy->Enabled || enemy->State == EnemyState::Dying) continue;
    const float distance = (enemy->Position() - state.Position()).SqrMagnitude();
    if (distance >= shortest) continue;
    shortest = distance;
    nearest = enemy;
  }
  const Vector2 direction =
      nearest == nullptr ? state.Direction() : (nearest->Position() - state.Position()).Normalized();
  return Mathf::Approximately(direction.Magnitude(), 0) ? Vector2::Right : direction;
}

// Lets the player slide along an obstacle instead of walking against it.
void Player::SlideAlongObstacles(QuibBody& body) {
  constexpr float SlideAngle = 75;  // degrees between the new direction and the one into the obstacle
  Vector2 axis = Profile->Input->WalkAxis;
  if (body.NearWithStatic() && dynamic_cast<const Obstacle*>(body.NearestStaticUserObject) != nullptr) {
    const Vector2 normal = body.NearestStaticNormal;
    const float angle = Vector2Extention::AngleInDegrees(normal, axis);
    if (axis.Magnitude() > 0 && Mathf::Abs(angle) > 90) {
      const float inward = Vector2Extention::AngleInDegrees(-normal);
      axis = Vector2Extention::DegreeToVector2(inward + Mathf::Sign(angle) * -SlideAngle);
    }
  }
  Profile->Input->WalkAxisToSend = PackWriter::AsRead(axis);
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

void Player::ComparePrediction() {
  std::unique_ptr<PlayerState> prediction = ClientState->Clone();
  // Compares the exact position, not the rounded one. After a correction, it differs from the server's by up
  // to half a hundredth. Rounded, that could be a whole hundredth, and cause further corrections for ever.
  prediction->Position = SharedBodyAspect->BodyClient->Position();
  PredictionResolver->ClientProcessCurrentStates(std::move(prediction), *ServerState);
}

// Moves the player to the server's position and repeats the input of all later frames from there. The current
// status effects apply to all these frames, as they will on the server, so no second correction is needed.
void Player::CorrectPrediction(const PlayerState& server, const Predictions& predictions) {
  const auto wrong = std::ranges::find(predictions, server.FrameIdx(),
                                       [](const auto& prediction) { return prediction->FrameIdx(); });
  MoveTo(server, predictions.begin(), wrong);
  ClientState->IsForwardRun = server.IsForwardRun;
  RepeatSteps(std::next(wrong), predictions.end());
  ClientState->Position = ExtensionVector2::Round(SharedBodyAspect->BodyClient->Position(), 2);
}

// The server sends a rounded position, but less than a hundredth can decide where an obstacle pushes the
// player. By now, the client knows the effect or wall that made its prediction wrong. If repeating the last
// steps leads to the server's position, it has the exact one.
void Player::MoveTo(const PlayerState& server, Predictions::const_iterator first,
                    Predictions::const_iterator wrong) {
  QuibBody& body = *SharedBodyAspect->BodyClient;
  for (auto start = wrong; start != first;) {
    --start;
    body.SetPosition((*start)->Position);
    ClientState->IsForwardRun = (*start)->IsForwardRun;
    RepeatSteps(std::next(start), std::next(wrong));
    if (ExtensionVector2::Round(body.Position(), 2) == server.Position()) return;
  }
  body.SetPosition(server.Position);
}

void Player::RepeatSteps(Predictions::const_iterator first, Predictions::const_iterator end) {
  QuibBody& body = *SharedBodyAspect->BodyClient;
  for (; first != end; ++first) {
    const PlayerState& prediction = **first;
    _ticksAhead = _delay - (World->CurrentFrameId - prediction.FrameIdx);
    ClientState->Direction = prediction.Direction;
    ClientState->WalkAxis = prediction.WalkAxis;
    ClientState->IsWeaponAimed = prediction.IsWeaponAimed;
    body.SetLinearVelocity(VelocityOf(*ClientState));
    StepBody(body, false);
  }
}

Vector2 Player::InputWalkAxis() const { return ApplyInk(Profile->Input->WalkAxisToSend); }

Vector2 Player::ApplyInk(Vector2 axis) const { return IsInked() ? -axis : axis; }

bool Player::IsInked() const {
  const StatusEffectBase* ink = StatusEffectHolder->Find(StatusEffectType::Ink);
  return ink != nullptr && !WillBeOver(*ink->DestroyTimer);
}

// Returns true if the timer will have finished when the server makes this step of the client.
bool Player::WillBeOver(const Timer& timer) const {
  return _ticksAhead > 0 && timer.Remained() <= _ticksAhead * World->LoopProvider.FrameDuration;
}

// After a pause of the player or the game, the server has waited for the next step. Until it has made that,
// the delay from before the pause applies. Slow games leave out one or two steps each time, which is no
// pause.
void Player::MeasureDelay() {
  const int step = World->CurrentFrameId;
  if (step > ClientState->FrameIdx + 2) _resumed = step;
  if (ServerState->FrameIdx >= _resumed) _delay = step - ServerState->FrameIdx - 1;
}

Vector2 Player::InputDirection() const {
  const Vector2 axis =
      Profile == nullptr || Profile->Input == nullptr ? Vector2() : Profile->Input->DirectionAxis();
  return Mathf::Approximately(axis.Magnitude(), 0) ? Vector2::Right : axis.Normalized();
}

}  // namespace kelpo
