#pragma once

#include <memory>
#include <type_traits>
#include <vector>

#include "entities/Node.h"
#include "foundation/Vector2.h"
#include "physics/QuibBody.h"

namespace kelpo {

class Polygon;
class QuibWorld;

// A world as every match uses it. A step of it is as long as a tick.
std::unique_ptr<QuibWorld> CreatePhysicsWorld();

// Bodies of one shape that know the game object they belong to. A shared one stays where it is in a step of
// the world; QuibWorld::Update(body) moves it.
QuibBody& CreatePolygonBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position,
                            const Polygon& polygon, bool isShared);  // its points are around the position
QuibBody& CreateCircleBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position, float radius,
                           bool isShared);

// Whether the body belongs to a T. Filters ask for every two bodies that come near each other, and a cast
// would take most of a tick.
template <typename T>
bool IsOf(const QuibBody& body) {
  const auto* const owner = static_cast<const Entity*>(body.UserData);
  if (owner == nullptr) return false;
  const TypeDescriptor& type = owner->Node->Metatype->Type;
  return std::is_final_v<T> ? &type == &TypeOf<T>() : type.IsDerivedFrom(TypeOf<T>());
}

// A circle of so many points, clockwise.
std::vector<Vector2> CreateCirclePoly(float radius, int countSegments);

// Every body that the way from one point to the other crosses.
std::vector<QuibBody*> SimpleRaycast(QuibWorld& world, Vector2 from, Vector2 to);

}  // namespace kelpo
