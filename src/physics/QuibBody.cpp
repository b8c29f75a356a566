#include "physics/QuibBody.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <stdexcept>

#include "foundation/LogManager.h"
#include "physics/Collision.h"
#include "physics/QuibConfig.h"
#include "physics/QuibPolygon.h"
#include "physics/QuibWorld.h"
#include "physics/TesselPhysicsException.h"

namespace kelpo {

void QuibBody::Initialize(Vector2 position, float radians, const std::vector<QuibShape*>& shapes) {
  _state.Position = position;
  _angle = radians;
  _state.Facing = QuibMath::Polar(radians);
  _shapes = shapes;
  for (QuibShape* shape : _shapes) shape->AssignBody(*this);
  OnPositionUpdated();
}

void QuibBody::MakeDynamic() {
  float inertia = 0;
  for (const QuibShape* shape : _shapes) {
    _mass += shape->Mass();
    inertia += shape->Mass() * shape->Inertia();
  }
  if (!(_mass >= QuibConfig::MinimumDynamicMass)) {
    throw std::logic_error(fmt::format("Mass of dynamic too small. BodyId: {}, UserData: ", _id));
  }
  _invMass = 1 / _mass;
  _invInertia = 1 / inertia;
  _isStatic = false;
}

void QuibBody::Reset() {
  IsEnabled = CollideWithStatic = CollideWithDynamic = NoticesDynamic = true;
  IsSensor = IsSharedBody = SendDebugInfo = false;
  UserData = NearestStaticUserObject = nullptr;
  CanTouchFilter = CanCollideFilter = nullptr;
  OnTouching = nullptr;
  UserDebugInfo = "NONE";
  NearestStaticNormal = {};

  _state = {};
  _linearVelocity = {};
  _mass = _invMass = _invInertia = _angle = 0;
  _isStatic = true;
  _nearWithStatic = false;
  _shapes.clear();
  ++_incarnation;
}

void QuibBody::Enable() {
  IsEnabled = true;
  if (_isStatic && _world != nullptr) _world->OnBodyMoved(*this);  // bodies that lie in it may be asleep
}

std::string QuibBody::InternalDebugInfo() const {
  if (!SendDebugInfo) return "NONE";
  return fmt::format("{}Body, {}, {}, \nId: {}\nInternalIncarnation:{}", _isStatic ? "Static" : "Dynamic",
                     IsSharedBody ? "Shared" : "NotShared",
                     IsSensor ? "ContinuousCollided" : "NotContinuousCollided", _id, _incarnation);
}

void QuibBody::SetPosition(Vector2 position) {
  _hasMoved |= !position.Equals(_state.Position);
  _state.Position = position;
  OnPositionUpdated();
}

void QuibBody::SetAngle(float radians) {
  _hasMoved = true;
  _angle = radians;
  _state.Facing = QuibMath::Polar(radians);
  OnPositionUpdated();
}

void QuibBody::OnPositionUpdated() {
  QuibAABB box = QuibAABB::Empty();
  for (QuibShape* shape : _shapes) {
    shape->ApplyBodyPosition();
    box = box.Merged(shape->AABB());
  }
  _state.Aabb = box;
  if (_world != nullptr) _world->OnBodyMoved(*this);
}

void QuibBody::ThrowVelocityIsNan() { throw TesselPhysicsException("LinearVelocity - value is NaN"); }

bool QuibBody::CanCollide(QuibBody& other) {
  const bool areBothStatic = _isStatic && other._isStatic;
  if (this == &other || areBothStatic) {
    Warn(LogOf<QuibBody>(), [&] {
      return fmt::format("WTF ????: this == other: {}, this.IsStatic && other.IsStatic: {}", this == &other,
                         areBothStatic);
    });
    return false;
  }
  if ((_isStatic || other._isStatic) && !CollideWithStatic) return false;
  if (!other._isStatic && !CollideWithDynamic) return false;
  return !CanCollideFilter || CanCollideFilter(*this, other);
}

void QuibBody::Integrate() {
  _history.Store(_state);
  SetLinearVelocity(_linearVelocity * _world->Damping());
  const Vector2 next = Position() + _world->DeltaTime * _linearVelocity;
  // Most bodies lie still. Their shapes and boxes needn't be computed again.
  using Bits = std::uint64_t;  // == would ignore the sign of a zero
  if (std::bit_cast<Bits>(next) != std::bit_cast<Bits>(Position())) SetPosition(next);
}

void QuibBody::PrepareContinuousForward() {
  _collideContinuousApplied = false;
  _contStep = _linearVelocity.Normalized() * QuibConfig::ContinuousForwardStep;
  _contGoal = Position() + _world->DeltaTime * _linearVelocity;
  const float stepLength = _contStep.Magnitude();
  const int steps = stepLength == 0 ? 1 : Mathf::ToInt((_contGoal - Position()).Magnitude() / stepLength);
  _contUpdatesLeft = std::clamp(steps, 1, QuibConfig::ContinuousForwardStepsMax);
}

bool QuibBody::ContinuousForwardUpdate() {
  const bool isLast = _collideContinuousApplied || --_contUpdatesLeft == 0;
  if (!_collideContinuousApplied) SetPosition(isLast ? _contGoal : Position() + _contStep);
  if (isLast) _history.Store(_state);
  return !isLast;
}

namespace {

bool SegmentsCross(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4) {
  const Vector2 d = p2 - p1;
  const float denominator = d.x * (p4.y - p3.y) - d.y * (p4.x - p3.x);
  if (Mathf::Approximately(denominator, 0)) return false;
  const float u = (d.y * (p3.x - p1.x) - d.x * (p3.y - p1.y)) / denominator;
  const float t = ((p3.x - p1.x) * (p4.y - p3.y) - (p3.y - p1.y) * (p4.x - p3.x)) / denominator;
  return u >= 0 && u <= 1 && t >= 0 && t <= 1;
}

// Returns the direction in which a point is pushed out of a static body: the normal of the edge that is
// crossed on the way from the body's centre through the point, or (1, 1) if there is none.
Vector2 FindNearestNormalDirection(Vector2 point, const QuibBody& fixed) {
  const Vector2 middle = fixed.AABB().Center();
  const Vector2 beyond = 2 * point - middle;
  for (const QuibShape* shape : fixed.Shapes()) {
    if (shape->Type() != QuibShape::ShapeType::Polygon) continue;
    const auto& polygon = static_cast<const QuibPolygon&>(*shape);
    const std::span<const Vector2> vertices = polygon.Vertices();
    for (std::size_t i = 0; i < vertices.size(); ++i) {
      if (SegmentsCross(vertices[i], vertices[(i + 1) % vertices.size()], beyond, middle)) {
        return polygon.Axes()[i].Normal.Normalized();
      }
    }
  }
  return Vector2::One;
}

}  // namespace

void QuibBody::PushOut(const QuibBody& fixed) {
  const Vector2 normal = FindNearestNormalDirection(Position(), fixed);
  _nearWithStatic = true;
  NearestStaticNormal = normal;
  NearestStaticUserObject = fixed.UserData;
  for (int i = 0; i < QuibConfig::PushOutStepsMax; ++i) {
    SetPosition(Position() + normal * QuibConfig::PushOutStep);
    if (!Collision::Overlap(*this, fixed)) break;
  }
  _collideContinuousApplied = true;
}

const HistoryRecord& QuibBody::GetState(int ticksBehind) const {
  return ticksBehind == 0 || _history.IsEmpty() ? _state : _history.Get(ticksBehind - 1);
}

bool QuibBody::TryGetSpace(int ticksBehind, Vector2& position, Vector2& facing) const {
  if (ticksBehind < 0) throw std::out_of_range("ticksBehind");
  const HistoryRecord& state = GetState(ticksBehind);
  position = state.Position;
  facing = state.Facing;
  return ticksBehind <= _history.Count();
}

bool QuibBody::QueryAABBOnly(const QuibAABB& worldBounds, int ticksBehind) const {
  return GetState(ticksBehind).Aabb.Intersect(worldBounds);
}

bool QuibBody::QueryPoint(Vector2 point, int ticksBehind) const {
  const HistoryRecord& state = GetState(ticksBehind);
  if (!state.Aabb.QueryPoint(point)) return false;
  const Vector2 bodyPoint = state.WorldToBodyPoint(point);
  return std::any_of(_shapes.begin(), _shapes.end(),
                     [&](const QuibShape* shape) { return shape->QueryPoint(bodyPoint); });
}

bool QuibBody::QueryCircle(Vector2 origin, float radius, int ticksBehind) const {
  const HistoryRecord& state = GetState(ticksBehind);
  if (!state.Aabb.QueryCircleApprox(origin, radius)) return false;
  const Vector2 bodyOrigin = state.WorldToBodyPoint(origin);
  return std::any_of(_shapes.begin(), _shapes.end(),
                     [&](const QuibShape* shape) { return shape->QueryCircle(bodyOrigin, radius); });
}

bool QuibBody::RayCast(const QuibRayCast& ray, QuibRayResult& result, int ticksBehind) const {
  const HistoryRecord& state = GetState(ticksBehind);
  if (!state.Aabb.RayCast(ray)) return false;
  return CastRay(ray, result, state,
                 [&](const QuibShape& shape, const QuibRayCast& bodyRay) { shape.RayCast(bodyRay, result); });
}

bool QuibBody::CircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result,
                          int ticksBehind) const {
  const HistoryRecord& state = GetState(ticksBehind);
  if (!state.Aabb.CircleCastApprox(ray, radius)) return false;
  return CastRay(ray, result, state, [&](const QuibShape& shape, const QuibRayCast& bodyRay) {
    shape.CircleCast(bodyRay, radius, result);
  });
}

template <typename Cast>
bool QuibBody::CastRay(const QuibRayCast& ray, QuibRayResult& result, const HistoryRecord& state,
                       Cast cast) const {
  const QuibRayCast bodyRay = state.WorldToBodyRay(ray);
  for (const QuibShape* shape : _shapes) {
    cast(*shape, bodyRay);
    if (result.IsContained()) return true;
  }
  if (result.Body() == this) result.Normal = state.BodyToWorldDirection(result.Normal);
  return result.IsValid();
}

}  // namespace kelpo
