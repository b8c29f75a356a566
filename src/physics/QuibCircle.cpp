#include "physics/QuibCircle.h"

#include "physics/QuibBody.h"

namespace kelpo {

using QuibMath::Square;

void QuibCircle::InitializeFromWorldSpace(Vector2 worldSpaceOrigin, float radius) {
  _worldSpaceOrigin = worldSpaceOrigin;
  _radius = radius;
  _worldSpaceAABB = QuibAABB::FromCenter(worldSpaceOrigin, radius);
}

void QuibCircle::ComputeMetrics() {
  _bodySpaceOrigin = Body()->State().WorldToBodyPoint(_worldSpaceOrigin);
  _bodySpaceAABB = QuibAABB::FromCenter(_bodySpaceOrigin, _radius);
  _area = Square(_radius) * physics::Mathf::PI;
  _inertia = Square(_radius) * 0.5f + _bodySpaceOrigin.SqrMagnitude();
}

void QuibCircle::ApplyBodyPosition() {
  _worldSpaceOrigin = Body()->State().BodyToWorldPoint(_bodySpaceOrigin);
  _worldSpaceAABB = QuibAABB::FromCenter(_worldSpaceOrigin, _radius);
}

bool QuibCircle::ShapeQueryPoint(Vector2 point) const {
  return (point - _bodySpaceOrigin).SqrMagnitude() <= Square(_radius);
}

bool QuibCircle::ShapeQueryCircle(Vector2 origin, float radius) const {
  return (origin - _bodySpaceOrigin).SqrMagnitude() <= Square(_radius + radius);
}

bool QuibCircle::ShapeRayCast(const QuibRayCast& ray, QuibRayResult& result) const {
  return CircleRayCast(_bodySpaceOrigin, Square(_radius), ray, result);
}

bool QuibCircle::ShapeCircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result) const {
  return CircleRayCast(_bodySpaceOrigin, Square(_radius + radius), ray, result);
}

}  // namespace kelpo
