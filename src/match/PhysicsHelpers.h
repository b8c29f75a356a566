#pragma once

#include <memory>
#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

class Object;
class Polygon;
class QuibBody;
class QuibWorld;

// A world as every match uses it. A step of it is as long as a tick.
std::unique_ptr<QuibWorld> CreatePhysicsWorld();

// Bodies of one shape that know the game object they belong to. A shared one stays where it is in a step of
// the world; QuibWorld::Update(body) moves it.
QuibBody& CreatePolygonBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position,
                            const Polygon& polygon, bool isShared);  // its points are around the position
QuibBody& CreateCircleBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position, float radius,
                           bool isShared);

// A circle of so many points, clockwise.
std::vector<Vector2> CreateCirclePoly(float radius, int countSegments);

// Every body that the way from one point to the other crosses.
std::vector<QuibBody*> SimpleRaycast(QuibWorld& world, Vector2 from, Vector2 to);

}  // namespace kelpo
