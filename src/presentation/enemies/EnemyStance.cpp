#include "presentation/enemies/EnemyStance.h"

#include "match/players/Player.h"
#include "physics/QuibWorld.h"
#include "presentation/enemies/EnemyView.h"

namespace kelpo {
namespace {

// A place to the left or right of a victim; a different one for each number.
Vector2 SideOf(std::uint64_t number) {
  const auto spread = [&](float step) { return Mathf::Repeat(step * static_cast<float>(number % 1000), 1); };
  const float x = 0.8f * spread(0.755f) - 0.4f;
  return {x + 0.5f * Mathf::Sign(x), Mathf::Lerp(-0.15f, 0.5f, spread(0.57f))};
}

}  // namespace

float EnemyStance::Update(bool isStriking) {
  const Enemy& enemy = *_view.Model;
  const bool canMove = !_lastPlace || (enemy.State != EnemyState::Dying && !enemy.CannotAct());
  const float speed = SeenVelocity().Magnitude();  // without the step aside
  if (canMove) StepAside(isStriking);
  const Vector2 velocity = SeenVelocity();
  if (canMove) Face(velocity, speed, isStriking);
  _lastPlace = _body.FlatPosition();
  return velocity.Magnitude();
}

// Since the last frame.
Vector2 EnemyStance::SeenVelocity() const {
  const Vector2 place = _body.FlatPosition();
  return (place - _lastPlace.value_or(place)) / _view.Time().Delta;
}

void EnemyStance::StepAside(bool isStriking) {
  constexpr float AmongOthers = 0.3f, Far = 0.8f, Near = 0.35f, LeapSpeed = 2.5f;
  const Enemy& enemy = *_view.Model;
  const Vector2 way = WayToVictim(), leap = isStriking ? Leap(way) : Vector2();
  const float size = enemy.Radius() / Player::Radius;
  const float nearness = Mathf::Clamp01((Far - way.Magnitude() / size) / (Far - Near));
  const Vector2 place = Vector2::Lerp(Beside(leap, AmongOthers), Beside(way, size), nearness);
  // Far from a victim, it moves aside only while it walks.
  const float speed = leap != Vector2() ? LeapSpeed : (enemy.Velocity->Magnitude() + nearness) / 2;
  _body.LocalPosition =
      _lastPlace ? Vector3::MoveTowards(_body.LocalPosition, place, speed * _view.Time().Delta) : place;
}

// The way from the view's position to the victim; a long one if there is none.
Vector2 EnemyStance::WayToVictim() const {
  const Player* victim = _view.Model->TargetPlayer;
  if (victim == nullptr) return {100, 0};
  return victim->CurrentStateToView()->Position - _view.Place().FlatPosition();
}

// Players see themselves ahead of the match. Those who run away would lose health to an enemy that doesn't
// seem to reach them, so it leaps at them while it strikes.
Vector2 EnemyStance::Leap(Vector2 way) const {
  constexpr float Farthest = 0.8f;
  const float missing = way.Magnitude() - _view.Model->Range() - _view.Model->Radius();
  return way.Normalized() * Mathf::Clamp(missing, 0.0f, Farthest);
}

// This enemy's own place beside whatever is at the end of `way`, or another place if an obstacle is there. If
// there are obstacles everywhere, it stays where it is in the match.
Vector2 EnemyStance::Beside(Vector2 way, float distance) const {
  constexpr std::uint64_t Attempts = 8;
  constexpr std::uint64_t Step = 47;  // large, or the next attempt would be the place of another enemy
  constexpr float Feet = 0.2f;
  for (std::uint64_t i = 0; i < Attempts; ++i) {
    const Vector2 place = way + SideOf(_number + i * Step) * distance;
    const Vector2 at = _view.Place().FlatPosition() + place;
    if (_view.World->QueryCircle(at, Feet, QuibWorld::FilterDynamic).empty()) return place;
  }
  return {};
}

// Faces the way that it is seen to go, or its victim while it stands or strikes. If that is almost straight
// up or down, it keeps its side. It turns gradually unless it strikes, as zombies in a crowd push each other
// to and fro. `speed` leaves out its steps aside: while it pushes against a wall, these lead left and right.
void EnemyStance::Face(Vector2 velocity, float speed, bool isStriking) {
  constexpr float Slow = 0.6f, Pace = 9, Straight = 0.5f;
  const Enemy& enemy = *_view.Model;
  const bool isWalking = enemy.State == EnemyState::Walk && speed > Slow && !isStriking;
  const Vector2 ahead = enemy.TargetPlayer != nullptr ? WayToVictim() - _view.Shift() : enemy.Direction();
  const float side = (isWalking ? velocity : ahead).Normalized().x;
  _side = !_lastPlace || isStriking ? side : Mathf::Lerp(_side, side, Pace * _view.Time().Delta);
  const Vector3 scale = _body.LocalScale;
  if (_side * Mathf::Sign(scale.x) < -Straight) _body.LocalScale = {-scale.x, scale.y, 1};
}

}  // namespace kelpo
