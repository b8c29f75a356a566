#include "physics/QuibShape.h"

namespace kelpo {

void QuibShape::Reset() {
  UserData = nullptr;
  _body = nullptr;
  _area = _inertia = 0;
  _worldSpaceAABB = _bodySpaceAABB = {};
}

bool QuibShape::CircleRayCast(Vector2 origin, float sqrRadius, const QuibRayCast& ray,
                              QuibRayResult& result) const {
  const Vector2 toOrigin = origin - ray.Origin;
  if (toOrigin.SqrMagnitude() < sqrRadius) {
    result.SetContained(*this);
    return true;
  }
  const float slope = Vector2::Dot(toOrigin, ray.Direction);
  if (slope < 0) return false;
  const float discriminant = slope * slope + sqrRadius - Vector2::Dot(toOrigin, toOrigin);
  if (discriminant < 0) return false;
  const float distance = slope - Mathf::Sqrt(discriminant);
  if (distance < 0 || distance > ray.Distance) return false;
  result.Set(*this, distance, (ray.Direction * distance - toOrigin).Normalized());
  return true;
}

}  // namespace kelpo
