#include "presentation/shapes/ViewForwardMoveHelper.h"

#include <cmath>

#include "definitions/Configuration.h"
#include "engine/stage/Clock.h"
#include "engine/stage/Transform.h"

namespace kelpo {

ViewForwardMoveHelper::ViewForwardMoveHelper(Transform& place)
    : _place(place),
      _tick(static_cast<float>(std::round(1000.0 / GlobalConfiguration::Shared().ServerFps) / 1000)) {}

void ViewForwardMoveHelper::SetStart(Vector2 position) {
  _place.SetPosition(position);
  _goal = position;
}

void ViewForwardMoveHelper::Update(const Actor& actor, Vector2 position, Vector2 velocity) {
  _topSpeed = Mathf::Max(_topSpeed, velocity.Magnitude());
  const Vector2 target = position + velocity * _tick;
  // Compares a distance with a speed on purpose: a faster actor may be farther away.
  const bool isFar = Vector2::Distance(_place.FlatPosition(), target) > _topSpeed;
  const bool hasComeBack = actor.Incarnation != _incarnation;
  _incarnation = actor.Incarnation;
  actor.IsDead || isFar || hasComeBack ? Jump(position) : Glide(target, velocity.Magnitude());
}

void ViewForwardMoveHelper::Jump(Vector2 position) {
  SetStart(position);
  _speed = 0;
}

void ViewForwardMoveHelper::Glide(const Vector3& target, float velocity) {
  constexpr float CatchUp = 5;  // additional speed, per unit of the delay
  const float seconds = _place.Time().Delta;
  // When the actor has stopped, the view still has to get there.
  const bool isBehind = !(_place.Position() == target) && velocity < 0.1f * _topSpeed;
  // Being up to two ticks behind is normal. Network delays add to that, and the view would stay behind until
  // the actor stops, while other players shoot at where they see it. So whatever exceeds two ticks is made up
  // for.
  const float delay = Vector3::Distance(_place.Position(), target) - 2 * _tick * _topSpeed;
  const float speed = (isBehind ? _topSpeed : velocity) + CatchUp * Mathf::Max(0.0f, delay);
  _speed = Mathf::Lerp(_speed, speed, seconds * 15);
  _goal = Vector3::Lerp(_goal, target, seconds * 10);
  _place.SetPosition(Vector3::MoveTowards(_place.Position(), _goal, seconds * _speed));
}

}  // namespace kelpo
