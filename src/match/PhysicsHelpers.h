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

// Creates a physics world with the settings of a match. One step of it is as long as a tick.
std::unique_ptr<QuibWorld> CreatePhysicsWorld();

// Create a body with one shape, which belongs to `userData`. `isShared` sets QuibBody::IsSharedBody.
QuibBody& CreatePolygonBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position,
                            const Polygon& polygon, bool isShared);  // points are relative to `position`
QuibBody& CreateCircleBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position, float radius,
                           bool isShared);

// Returns true if the body belongs to a T. Filters call this for every pair of bodies that come near each
// other; dynamic_cast would be too slow there.
template <typename T>
bool BelongsTo(const QuibBody& body) {
  const auto* const owner = static_cast<const Entity*>(body.UserData);
  if (owner == nullptr) return false;
  const TypeDescriptor& type = owner->Node->Metatype->Type;
  return std::is_final_v<T> ? &type == &TypeOf<T>() : type.IsDerivedFrom(TypeOf<T>());
}

// Returns the points of a circle around (0, 0), clockwise.
std::vector<Vector2> CreateCirclePoly(float radius, int countSegments);

// Returns all bodies on the line between the two points.
std::vector<QuibBody*> SimpleRaycast(QuibWorld& world, Vector2 from, Vector2 to);

}  // namespace kelpo
