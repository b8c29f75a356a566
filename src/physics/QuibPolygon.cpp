#include "physics/QuibPolygon.h"

#include <algorithm>
#include <limits>

#include "physics/Collision.h"
#include "physics/QuibBody.h"
#include "physics/QuibConfig.h"
#include "physics/TesselPhysicsException.h"

namespace kelpo {

using physics::Axis;
using QuibMath::Cross;

namespace {

Vector2 After(std::span<const Vector2> vertices, std::size_t i) {
  return i + 1 == vertices.size() ? vertices.front() : vertices[i + 1];
}

void ComputeAxes(std::span<const Vector2> vertices, std::vector<Axis>& axes) {
  axes.resize(vertices.size());
  for (std::size_t i = 0; i < vertices.size(); ++i) {
    const Vector2 normal = QuibMath::Left(After(vertices, i) - vertices[i]).Normalized();
    axes[i] = {normal, Vector2::Dot(normal, vertices[i])};
  }
}

QuibAABB ComputeBounds(std::span<const Vector2> vertices) {
  QuibAABB bounds = QuibAABB::Empty();
  for (const Vector2 v : vertices) bounds = bounds.Merged({v.y, v.y, v.x, v.x});
  return bounds;
}

}  // namespace

void QuibPolygon::InitializeFromWorldVertices(std::span<const Vector2> vertices) {
  _worldVertices.assign(vertices.begin(), vertices.end());
  ComputeAxes(_worldVertices, _worldAxes);
  _worldSpaceAABB = ComputeBounds(_worldVertices);
  _bodyVertices.clear();
}

void QuibPolygon::InitializeFromBodyVertices(std::span<const Vector2> vertices) {
  _bodyVertices.assign(vertices.begin(), vertices.end());
  ComputeAxes(_bodyVertices, _bodyAxes);
  _bodySpaceAABB = ComputeBounds(_bodyVertices);
  _worldVertices.resize(vertices.size());
  _worldAxes.resize(vertices.size());
}

void QuibPolygon::Reset() {
  QuibShape::Reset();
  _worldVertices.clear();
  _worldAxes.clear();
  _bodyVertices.clear();
  _bodyAxes.clear();
}

void QuibPolygon::ComputeMetrics() {
  if (_bodyVertices.empty()) {
    for (const Vector2 v : _worldVertices) _bodyVertices.push_back(Body()->State().WorldToBodyPoint(v));
    ComputeAxes(_bodyVertices, _bodyAxes);
    _bodySpaceAABB = ComputeBounds(_bodyVertices);
  }
  _area = ComputeArea();
  _inertia = ComputeInertia();
}

float QuibPolygon::ComputeArea() const {
  const std::size_t count = _bodyVertices.size();
  float sum = 0;
  for (std::size_t i = 0; i < count; ++i) {
    sum += _bodyVertices[(i + 1) % count].x * (_bodyVertices[i].y - _bodyVertices[(i + 2) % count].y);
  }
  return 0.5f * sum;
}

float QuibPolygon::ComputeInertia() const {
  float s1 = 0;
  float s2 = 0;
  for (std::size_t i = 0; i < _bodyVertices.size(); ++i) {
    const Vector2 p = _bodyVertices[i];
    const Vector2 q = After(_bodyVertices, i);
    const float a = Cross(q, p);
    s1 += a;
    s2 += a * (p.SqrMagnitude() + q.SqrMagnitude() + Vector2::Dot(p, q));
  }
  if (s1 == 0 && s2 == 0) throw TesselPhysicsException("s1 == 0.0f && s2 == 0.0f");
  return s2 / (6 * s1);
}

void QuibPolygon::ApplyBodyPosition() {
  const HistoryRecord& state = Body()->State();
  for (std::size_t i = 0; i < _bodyVertices.size(); ++i) {
    _worldVertices[i] = state.BodyToWorldPoint(_bodyVertices[i]);
    _worldAxes[i] = state.BodyToWorldAxis(_bodyAxes[i]);
  }
  _worldSpaceAABB = ComputeBounds(_worldVertices).Expanded(QuibConfig::AabbExtension);
}

bool QuibPolygon::ContainsPoint(Vector2 worldPoint) const {
  return std::none_of(_worldAxes.begin(), _worldAxes.end(),
                      [&](const Axis& axis) { return Vector2::Dot(axis.Normal, worldPoint) > axis.Width; });
}

bool QuibPolygon::ContainsPointPartial(Vector2 worldPoint, Vector2 worldNormal) const {
  return std::none_of(_worldAxes.begin(), _worldAxes.end(), [&](const Axis& axis) {
    return Vector2::Dot(axis.Normal, worldNormal) >= 0 && Vector2::Dot(axis.Normal, worldPoint) > axis.Width;
  });
}

bool QuibPolygon::ShapeQueryPoint(Vector2 point) const {
  return std::none_of(_bodyAxes.begin(), _bodyAxes.end(),
                      [&](const Axis& axis) { return Vector2::Dot(axis.Normal, point) > axis.Width; });
}

bool QuibPolygon::ShapeQueryCircle(Vector2 origin, float radius) const {
  const Collision::Facing facing = Collision::FindFacing(origin, radius, _bodyVertices, _bodyAxes);
  if (facing.Edge < 0) return false;
  return !facing.IsCorner || (origin - facing.Corner).SqrMagnitude() <= QuibMath::Square(radius);
}

bool QuibPolygon::ShapeRayCast(const QuibRayCast& ray, QuibRayResult& result) const {
  float lower = 0;
  float upper = std::numeric_limits<float>::max();
  const Axis* edge = nullptr;
  bool isInside = true;
  for (const Axis& axis : _bodyAxes) {
    const float distance = axis.DistanceTo(ray.Origin);
    const float approach = Vector2::Dot(-axis.Normal, ray.Direction);
    if (distance > 0) isInside = false;
    if (approach == 0) continue;  // parallel to the edge
    const float t = distance / approach;
    if (approach < 0) {
      if (t < lower) return false;
      upper = std::min(upper, t);
    } else {
      if (t > upper) return false;
      if (t > lower) lower = t, edge = &axis;
    }
  }
  if (isInside) {
    result.SetContained(*this);
    return true;
  }
  if (edge == nullptr || lower > ray.Distance) return false;
  result.Set(*this, lower, edge->Normal);
  return true;
}

bool QuibPolygon::ShapeCircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result) const {
  const bool hitsVertex = CircleCastVertices(ray, radius, result);
  const bool hitsEdge = CircleCastEdges(ray, radius, result);
  return hitsVertex || hitsEdge;
}

bool QuibPolygon::CircleCastVertices(const QuibRayCast& ray, float radius, QuibRayResult& result) const {
  bool isHit = false;
  for (const Vector2 vertex : _bodyVertices) {
    if (!CircleRayCast(vertex, QuibMath::Square(radius), ray, result)) continue;
    isHit = true;
    if (result.IsContained()) break;
  }
  return isHit;
}

// Tests the ray against the edges, each moved outwards by the radius.
bool QuibPolygon::CircleCastEdges(const QuibRayCast& ray, float radius, QuibRayResult& result) const {
  bool isInside = true;
  bool isHit = false;
  for (std::size_t i = 0; i < _bodyAxes.size(); ++i) {
    const Axis& axis = _bodyAxes[i];
    const float distance = axis.DistanceTo(ray.Origin) - radius;
    if (distance <= 0) continue;
    isInside = false;

    const float approach = Vector2::Dot(-axis.Normal, ray.Direction);
    if (approach <= 0 || distance / approach > ray.Distance) continue;
    const float along = Cross(axis.Normal, ray.Origin + ray.Direction * (distance / approach));
    if (along > Cross(axis.Normal, _bodyVertices[i]) || along < Cross(axis.Normal, After(_bodyVertices, i))) {
      continue;
    }
    result.Set(*this, distance / approach, axis.Normal);
    isHit = true;
  }
  if (isInside) result.SetContained(*this);
  return isInside || isHit;
}

}  // namespace kelpo
