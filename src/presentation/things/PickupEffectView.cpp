#include "presentation/things/PickupEffectView.h"

#include <utility>

namespace kelpo {

void PickupEffectView::Fly(ModelPool<PickupEffectView>& pool, const std::string& resourceId, Vector2 from,
                           AnyView& target, Vector2 offset) {
  const auto isSame = [&](const PickupEffectView& it) { return it.ResourceId == resourceId; };
  pool.GetOrCreate(isSame, [&](PickupEffectView& it) {
    it.ResourceId = resourceId;
    it.Target = &target;
    it._offset = offset;
    it._lastGoal = target.Place().FlatPosition() + offset;
    it.Place().SetPosition(from);
  });
}

void PickupEffectView::OnStart() {
  Dress(*Body, ResourceId);
  Body->SwitchTo("idle", 0);
}

void PickupEffectView::OnReturningToGame() {
  constexpr float StartSpeed = 14.142f;  // brings it one unit up
  _height = 0.1f;
  _speed = StartSpeed;
  Body->Owner().Transform().LocalPosition = Vector3::Zero;
  Object().SetActive(true);
}

void PickupEffectView::OnUpdate() {
  constexpr float Gravity = -100;
  constexpr float Reach = 0.5f, Hands = 0.4f;
  constexpr float Farthest = 11;  // a player who is farther away has died and is back elsewhere

  const bool hasTarget = Target != nullptr && Target->HasObject();
  const Vector2 place = Place().FlatPosition();
  const Vector2 goal = hasTarget ? Target->Place().FlatPosition() + _offset : place;
  const float distance = Vector2::Distance(place, goal);
  if (!hasTarget || distance > Farthest || (_height < 0 && distance < Reach)) return Pool->Return(*this);

  const float seconds = Time().Delta;
  // Moves along with its target. Otherwise it would stay behind runners, and fall through the ground.
  const Vector2 carried = place + goal - std::exchange(_lastGoal, goal);
  Place().SetPosition(Vector2::Lerp(carried, goal, 5 * seconds));
  _speed += Gravity * seconds;
  _height += _speed * seconds;
  Body->Owner().Transform().LocalPosition = {0, _height + Hands, 0};
}

}  // namespace kelpo
