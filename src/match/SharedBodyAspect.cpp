#include "match/SharedBodyAspect.h"

#include "match/Actor.h"
#include "match/PhysicsHelpers.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

void DestroyBody(QuibWorld& world, Link<QuibBody>& body) {
  if (body != nullptr) world.DestroyBody(body);
  body = nullptr;
}

}  // namespace

void SharedBodyAspect::Initialize(bool isStatic, Vector2 position, const Polygon& polygon) {
  Body = &CreatePolygonBody(*World, Actor(), isStatic, position, polygon, true);
}

void SharedBodyAspect::InitializeCircle(bool isStatic, Vector2 position, float radius) {
  Body = &CreateCircleBody(*World, Actor(), isStatic, position, radius, true);
}

void SharedBodyAspect::InitializeClient(bool isStatic, Vector2 position, const Polygon& polygon) {
  BodyClient = &CreatePolygonBody(*World, Actor(), isStatic, position, polygon, true);
}

void SharedBodyAspect::InitializeCircleClient(bool isStatic, Vector2 position, float radius) {
  BodyClient = &CreateCircleBody(*World, Actor(), isStatic, position, radius, true);
}

void SharedBodyAspect::Finish() { DestroyBody(*World, Body); }

void SharedBodyAspect::FinishClient() { DestroyBody(*World, BodyClient); }

}  // namespace kelpo
