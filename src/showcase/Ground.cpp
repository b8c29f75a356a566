#include "showcase/Ground.h"

#include "engine/picture/SpriteRenderer.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "showcase/Playground.h"

namespace kelpo {

void Ground::OnWake() {
  Owner().Stage().The<Playground>().Ground = this;
  for (const ArenaPlan::Thing& thing : Plan->Things) {
    SceneObject& object = Owner().AddChild(thing.Picture->Name);
    object.Transform().LocalPosition = Vector3{thing.At.x, thing.At.y, 0};
    auto& renderer = object.Add<SpriteRenderer>();
    renderer.Sprite = thing.Picture;
    renderer.SortingOrder = thing.Order;
  }
}

Vector2 Ground::PlaceNear(Vector2 at, float radius) const {
  for (const ArenaPlan::Thing& thing : Plan->Things) {
    if (thing.Half == Vector2{}) continue;
    const Vector2 nearest = Vector2::Max(thing.At - thing.Half, Vector2::Min(at, thing.At + thing.Half));
    const Vector2 away = at - nearest;
    const float distance = away.Magnitude();
    if (distance >= radius && distance > 0) continue;
    const Vector2 out = distance > 0 ? away / distance : (at - thing.At).Normalized();
    at = nearest + out * radius;
  }
  const Vector2 room = Plan->Half - Vector2{radius, radius};
  return Vector2::Max(-room, Vector2::Min(at, room));
}

}  // namespace kelpo
