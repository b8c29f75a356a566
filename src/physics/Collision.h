#pragma once

#include <span>
#include <vector>

#include "physics/QuibMath.h"

namespace kelpo {

class QuibBody;
class QuibCircle;
class QuibPolygon;
class QuibShape;

// Where two shapes touch. The normals point from ShapeA towards ShapeB.
struct Manifold {
  struct Contact {
    Vector2 Position;
    Vector2 Normal;
  };

  const QuibShape* ShapeA = nullptr;
  const QuibShape* ShapeB = nullptr;
  std::vector<Contact> Contacts;

  void Assign(const QuibShape& shapeA, const QuibShape& shapeB);
  bool AddContact(Vector2 position, Vector2 normal);  // false: no room for more
};

// Tests whether and where shapes overlap, in world coordinates.
namespace Collision {

// Returns false if they don't overlap. For a circle and a polygon, `a` must be the circle.
bool FindContacts(const QuibShape& a, const QuibShape& b, Manifold& manifold);

// The same without finding the contacts.
bool Overlap(const QuibShape& a, const QuibShape& b);
bool Overlap(const QuibBody& a, const QuibBody& b);
bool C_C_Test(Vector2 aCenter, float aRadius, Vector2 bCenter, float bRadius);
bool P_C_Test(const QuibPolygon& polygon, const QuibCircle& circle);
bool P_P_Test(const QuibPolygon& a, const QuibPolygon& b, bool aabbTest);

// The part of a polygon that is nearest to a circle: an edge, or one of its corners.
struct Facing {
  int Edge = -1;  // -1: none, as they don't touch
  bool IsCorner = false;
  Vector2 Corner;
};
Facing FindFacing(Vector2 origin, float radius, std::span<const Vector2> vertices,
                  std::span<const physics::Axis> axes);

}  // namespace Collision
}  // namespace kelpo
