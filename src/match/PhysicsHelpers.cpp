#include "match/PhysicsHelpers.h"

#include <algorithm>

#include "definitions/Configuration.h"
#include "foundation/Mathf.h"
#include "foundation/Polygon.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

constexpr int HistoryLength = 10;
constexpr float Damping = 0.999f;

QuibBody& CreateBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position, QuibShape* shape,
                     bool isShared) {
  QuibBody& body =
      isStatic ? *world.CreateStaticBody(position, {shape}) : *world.CreateDynamicBody(position, 0, {shape});
  body.UserData = userData;
  body.IsSharedBody = isShared;
  return body;
}

}  // namespace

std::unique_ptr<QuibWorld> CreatePhysicsWorld() {
  auto world = std::make_unique<QuibWorld>(HistoryLength, Damping);
  world->DeltaTime = float(GlobalConfiguration::Shared().FpsDelta()) / 1000;
  return world;
}

QuibBody& CreatePolygonBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position,
                            const Polygon& polygon, bool isShared) {
  return CreateBody(world, userData, isStatic, position, world.CreatePolygonBodySpace(polygon.Points),
                    isShared);
}

QuibBody& CreateCircleBody(QuibWorld& world, Object* userData, bool isStatic, Vector2 position, float radius,
                           bool isShared) {
  return CreateBody(world, userData, isStatic, position, world.CreateCircleWorldSpace(position, radius),
                    isShared);
}

std::vector<Vector2> CreateCirclePoly(float radius, int countSegments) {
  std::vector<Vector2> points;
  const float step = 360.0f / float(countSegments);
  for (int i = 0; i < countSegments; ++i) {
    const float angle = step * float(i) * Mathf::Deg2Rad;
    points.push_back({Mathf::Cos(angle) * radius, Mathf::Sin(angle) * radius});
  }
  std::ranges::reverse(points);
  return points;
}

std::vector<QuibBody*> SimpleRaycast(QuibWorld& world, Vector2 from, Vector2 to) {
  return world.RayCast(QuibRayCast(from, to));
}

}  // namespace kelpo
