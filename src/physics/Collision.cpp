#include "physics/Collision.h"

#include <cmath>
#include <limits>
#include <utility>

#include "foundation/LogManager.h"
#include "physics/QuibBody.h"
#include "physics/QuibCircle.h"
#include "physics/QuibConfig.h"
#include "physics/QuibPolygon.h"
#include "physics/TesselPhysicsException.h"

namespace kelpo {

using physics::Axis;
using QuibMath::Square;

void Manifold::Assign(const QuibShape& shapeA, const QuibShape& shapeB) {
  ShapeA = &shapeA;
  ShapeB = &shapeB;
  Contacts.clear();
}

bool Manifold::AddContact(Vector2 position, Vector2 normal) {
  if (Contacts.size() >= QuibConfig::MaxContacts) {
    Warn(LogOf<QuibBody>(),
         [&] { return "this.used >= QuibConfig.MAX_CONTACTS: " + std::to_string(Contacts.size()); });
    return false;
  }
  if (std::isunordered(position.x, position.y)) {
    throw TesselPhysicsException("Contact.Assign().position - value is NaN");
  }
  if (std::isunordered(normal.x, normal.y)) {
    throw TesselPhysicsException("Contact.Assign().normal - value is NaN");
  }
  Contacts.push_back({position, normal});
  return true;
}

namespace {

const QuibCircle& AsCircle(const QuibShape& shape) { return static_cast<const QuibCircle&>(shape); }
const QuibPolygon& AsPolygon(const QuibShape& shape) { return static_cast<const QuibPolygon&>(shape); }

// Tests a circle against another one, or against the corner of a polygon: that is a circle of radius 0.
bool TestCircles(const QuibCircle& a, const QuibShape& b, Vector2 center, float radius, Manifold& manifold) {
  const Vector2 way = center - a.Origin();
  const float sum = a.Radius() + radius;
  const float squared = way.SqrMagnitude();
  if (squared >= Square(sum)) return false;

  manifold.Assign(a, b);
  const float distance = Mathf::Sqrt(squared);
  if (distance == 0) {  // same centre: any direction will do
    manifold.AddContact(a.Origin(), Vector2::Right);
  } else {
    const Vector2 middle = a.Origin() + way * ((a.Radius() - sum * 0.5f) / distance + 0.5f);
    manifold.AddContact(middle, way / distance);
  }
  return true;
}

bool TestCirclePolygon(const QuibCircle& circle, const QuibPolygon& polygon, Manifold& manifold) {
  const Collision::Facing facing =
      Collision::FindFacing(circle.Origin(), circle.Radius(), polygon.Vertices(), polygon.Axes());
  if (facing.Edge < 0) return false;
  if (facing.IsCorner) return TestCircles(circle, polygon, facing.Corner, 0, manifold);

  const Vector2 normal = polygon.Axes()[facing.Edge].Normal;
  manifold.Assign(circle, polygon);
  manifold.AddContact(circle.Origin() - normal * circle.Radius(), -normal);
  return true;
}

// Finds the axis of `a` along which the polygons overlap least. Its width becomes their distance, 0 or less.
// Returns false if there is a gap between them.
bool FindMinSepAxis(const QuibPolygon& a, const QuibPolygon& b, Axis& result) {
  result = {Vector2::Zero, -std::numeric_limits<float>::infinity()};
  for (const Axis& axis : a.Axes()) {
    float nearest = std::numeric_limits<float>::infinity();
    for (const Vector2 vertex : b.Vertices()) nearest = std::min(nearest, Vector2::Dot(axis.Normal, vertex));
    const float separation = nearest - axis.Width;
    if (separation > 0) return false;
    if (separation > result.Width) result = {axis.Normal, separation};
  }
  return true;
}

// Adds a contact for each vertex that passes the test; returns false if there is no room for more.
template <typename Test>
bool AddVertices(const QuibPolygon& polygon, Vector2 normal, Manifold& manifold, Test test) {
  for (const Vector2 vertex : polygon.Vertices()) {
    if (test(vertex) && !manifold.AddContact(vertex, normal)) return false;
  }
  return true;
}

void FindVerts(const QuibPolygon& a, const QuibPolygon& b, Vector2 normal, Manifold& manifold) {
  const bool hasRoom = AddVertices(a, normal, manifold, [&](Vector2 v) { return b.ContainsPoint(v); }) &&
                       AddVertices(b, normal, manifold, [&](Vector2 v) { return a.ContainsPoint(v); });
  if (!hasRoom || !manifold.Contacts.empty()) return;

  // They overlap, but no corner of one is inside the other.
  AddVertices(a, normal, manifold, [&](Vector2 v) { return b.ContainsPointPartial(v, normal); }) &&
      AddVertices(b, normal, manifold, [&](Vector2 v) { return a.ContainsPointPartial(v, -normal); });
}

bool TestPolygons(const QuibPolygon& a, const QuibPolygon& b, Manifold& manifold) {
  Axis axisOfA, axisOfB;
  if (!FindMinSepAxis(a, b, axisOfA) || !FindMinSepAxis(b, a, axisOfB)) return false;
  const bool isReferenceB = axisOfA.Width < axisOfB.Width;
  const QuibPolygon& reference = isReferenceB ? b : a;
  const QuibPolygon& other = isReferenceB ? a : b;
  manifold.Assign(reference, other);
  FindVerts(reference, other, isReferenceB ? axisOfB.Normal : axisOfA.Normal, manifold);
  return true;
}

}  // namespace

bool Collision::FindContacts(const QuibShape& a, const QuibShape& b, Manifold& manifold) {
  using enum QuibShape::ShapeType;
  if (a.Type() == Polygon) return TestPolygons(AsPolygon(a), AsPolygon(b), manifold);
  if (b.Type() == Polygon) return TestCirclePolygon(AsCircle(a), AsPolygon(b), manifold);
  return TestCircles(AsCircle(a), b, AsCircle(b).Origin(), AsCircle(b).Radius(), manifold);
}

bool Collision::Overlap(const QuibShape& a, const QuibShape& b) {
  using enum QuibShape::ShapeType;
  if (a.Type() == Polygon && b.Type() == Polygon) return P_P_Test(AsPolygon(a), AsPolygon(b), false);
  if (a.Type() == Polygon) return P_C_Test(AsPolygon(a), AsCircle(b));
  if (b.Type() == Polygon) return P_C_Test(AsPolygon(b), AsCircle(a));
  return C_C_Test(AsCircle(a).Origin(), AsCircle(a).Radius(), AsCircle(b).Origin(), AsCircle(b).Radius());
}

bool Collision::Overlap(const QuibBody& a, const QuibBody& b) {
  for (const QuibShape* shapeOfA : a.Shapes()) {
    for (const QuibShape* shapeOfB : b.Shapes()) {
      if (Overlap(*shapeOfA, *shapeOfB)) return true;
    }
  }
  return false;
}

bool Collision::C_C_Test(Vector2 aCenter, float aRadius, Vector2 bCenter, float bRadius) {
  return (bCenter - aCenter).SqrMagnitude() < Square(aRadius + bRadius);
}

bool Collision::P_C_Test(const QuibPolygon& polygon, const QuibCircle& circle) {
  const Facing facing = FindFacing(circle.Origin(), circle.Radius(), polygon.Vertices(), polygon.Axes());
  if (facing.Edge < 0) return false;
  return !facing.IsCorner || C_C_Test(circle.Origin(), circle.Radius(), facing.Corner, 0);
}

bool Collision::P_P_Test(const QuibPolygon& a, const QuibPolygon& b, bool aabbTest) {
  if (aabbTest && !a.AABB().Intersect(b.AABB())) return false;
  Axis unused;
  return FindMinSepAxis(a, b, unused) && FindMinSepAxis(b, a, unused);
}

Collision::Facing Collision::FindFacing(Vector2 origin, float radius, std::span<const Vector2> vertices,
                                        std::span<const Axis> axes) {
  Facing facing;
  float furthest = -std::numeric_limits<float>::infinity();
  for (std::size_t i = 0; i < axes.size(); ++i) {
    const float distance = axes[i].DistanceTo(origin) - radius;
    if (distance > 0) return {};
    if (distance > furthest) furthest = distance, facing.Edge = static_cast<int>(i);
  }
  if (facing.Edge < 0) return facing;

  const std::size_t edge = facing.Edge;
  const Vector2 a = vertices[edge];
  const Vector2 b = edge + 1 == vertices.size() ? vertices.front() : vertices[edge + 1];
  const Vector2 normal = axes[edge].Normal;
  const float along = QuibMath::Cross(normal, origin);
  if (along > QuibMath::Cross(normal, a)) {
    facing.IsCorner = true, facing.Corner = a;
  } else if (along < QuibMath::Cross(normal, b)) {
    facing.IsCorner = true, facing.Corner = b;
  }
  return facing;
}

}  // namespace kelpo
