#include "entities/Container.h"
#include "foundation/Vector2Extention.h"
#include "match/AntiCore.h"
#include "match/SharedBodyAspect.h"
#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "match/level/Obstacle.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibBody.h"
#include "replication/PackWriter.h"

// The part of Player that only the player's own client runs, or the server for a bot. It prepares the input,
// and corrects the predicted movement if the server has come to another result.
namespace kelpo {

void Player::UpdateOnClient() {
  if (ClientState == nullptr) return;  // the message about the player's start was lost
  // Before the weapons, or the first shot of a new life would start where the player has died. After an
  // interruption of the network, a client may learn of the death and the new life at once.
  const int life = IsDead ? -1 : Incarnation();
  const bool hasLifeChanged = std::exchange(_clientLife, life) != life;
  if (hasLifeChanged && !IsDead) ResetOnClient();
  MeasureDelay();
  _ticksAhead = _delay;
  Aim();
  UpdateWeapons(UpdateSide::Client);
  if (CannotAct()) {
    // Sends no walking or tapping: the server knows earlier when this is over, and must not use old input
    // then.
    Profile->Input->WalkAxisToSend = Vector2::Zero;
    Profile->Input->TappedInLastFrame = false;
    if (IsDead) return AimWhileDead(hasLifeChanged);
    ClientState->IsForwardRun = ServerState->IsForwardRun;
    return StopAtServerPosition();  // the server stopped the player some frames ago
  }

  QuibBody& body = *SharedBodyAspect->BodyClient;
  SlideAlongObstacles(body);
  Move(*ClientState, body);
  ClientState->FrameIdx = World->CurrentFrameId;
  ComparePrediction();
}

// Prepares the player for a new life on the client.
void Player::ResetOnClient() {
  const Vector2 aim = ClientState->InputDirectionAxisIfUsingWeapon;
  ClientState->Reset();
  for (BaseWeapon* weapon : *Profile->Weapons) weapon->Reset(UpdateSide::Client);
  // As on the server, see AimWhileDead.
  ClientState->Direction = ClientState->InputDirectionAxisIfUsingWeapon = aim;
  StopAtServerPosition();  // not at StartPosition: a client that reconnects can join in the middle of a life
  Profile->Input->ResendControls();
}

void Player::StopAtServerPosition() {
  ClientState->Position = ExtensionVector2::Round(ServerPosition(), 2);
  PredictionResolver->Clear();  // or a correction after the stop would repeat steps from before it
  Stop(*ClientState, *SharedBodyAspect->BodyClient);
}

// The client uses the aim as the server will read it, so that both sides have the same value. Between fights,
// players aim where they walk: after the last shot, they would otherwise turn back to it whenever they stop.
void Player::Aim() {
  const Input& input = *Profile->Input;
  Vector2 direction = input.DirectionAxis;
  const BaseWeapon* weapon = CurrentWeapon();
  if (weapon != nullptr && !IsManualAiming() && !weapon->IsPerformingLongAttack && !CannotAct()) {
    const Vector2 way = ApplyInk(input.WalkAxis);
    const bool isPointed = !input.IsAutoAimHeld && !input.TapDirection.Equals({});
    if (IsAutoAiming()) {
      direction = isPointed ? input.TapDirection : DirectionToNearestEnemy(2 * weapon->Range());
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

Vector2 Player::DirectionToNearestEnemy(float reach) const {
  const PlayerState& state = *ClientState;
  const Enemy* nearest = nullptr;
  float shortest = reach * reach;
  for (const Enemy* enemy : GetAll<Enemy>()) {
    if (!enemy->CanReceiveDamage()) continue;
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

}  // namespace kelpo
