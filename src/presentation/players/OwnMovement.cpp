#include "presentation/players/OwnMovement.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/Configuration.h"
#include "definitions/PlayerDef.h"
#include "engine/stage/Clock.h"
#include "engine/stage/Transform.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {
namespace {

float SecondsPerTick() { return static_cast<float>(GlobalConfiguration::Shared().FpsDelta()) / 1000; }

}  // namespace

Vector2 OwnMovement::WantedVelocity(const PlayerState& state) const {
  constexpr float DeadZone = 0.1f;
  const Vector2 axis = _player.Profile->Input->WalkAxis;
  if (_player.CannotAct() || axis.Magnitude() <= DeadZone) return {};
  const float factor = state.IsForwardRun ? 1 : BaseDataFacade::Instance().PlayerDef->BackwardsSpeed;
  return axis.Normalized() * (_player.Profile->MoveSpeed() * (_player.IsInked() ? -factor : factor));
}

void OwnMovement::ApplyTick(const PlayerState& state) {
  const int ticks = state.FrameIdx - std::exchange(_tick, state.FrameIdx);
  const Vector2 way = state.Position() - std::exchange(_position, state.Position());
  _velocity = ticks > 0 ? way / (SecondsPerTick() * static_cast<float>(ticks)) : Vector2();
  _wanted = _wantedLastFrame;
  _sinceTick = 0;
}

void OwnMovement::Update() {
  constexpr float Correction = 5;  // speed of the correction, per unit of the difference
  constexpr float Jump = 2.5f;     // from this distance on, the view jumps
  constexpr float Near = 0.3f;     // about as far as a player walks in a tick

  if (_player.IsDead) return;  // the figure falls where it is
  const PlayerState& state = *_player.CurrentStateToView();
  const float seconds = _place.Time().Delta;
  _sinceTick += seconds;
  // An immobilized player computes no ticks: the server sets the position.
  if (state.FrameIdx != _tick || state.Position() != _position) ApplyTick(state);

  // Only ticks consider obstacles. If the player has changed direction since the last tick, their full speed
  // is assumed. A change of speed doesn't count: in a corner, players who aim to the side run forwards and
  // backwards in turn.
  const Vector2 wanted = _wantedLastFrame = WantedVelocity(state);
  const Vector2 velocity = wanted.Normalized() == _wanted.Normalized() ? _velocity : wanted;
  const Vector2 expected = _position + velocity * _sinceTick;
  const Vector2 seen = _place.FlatPosition() + velocity * seconds;
  const Vector2 difference = seen - expected;
  if (difference.Magnitude() > Jump || _incarnation != _player.Incarnation) {
    _incarnation = _player.Incarnation;
    _velocity = {};  // the player was moved there, and doesn't walk on
    return _place.SetPosition(state.Position());
  }
  const bool isStanding = wanted == Vector2::Zero && difference.Magnitude() < Near;
  const float slow = 0.25f * seconds;  // not enough to start the running animation
  const Vector2 remaining = isStanding ? Vector2::MoveTowards(difference, {}, slow)
                                       : difference * Mathf::Max(0.0f, 1 - Correction * seconds);
  _place.SetPosition(expected + remaining);
}

Vector2 OwnMovement::LastPosition() const {
  return _position - _velocity * Mathf::Max(0.0f, SecondsPerTick() - _sinceTick);
}

}  // namespace kelpo
