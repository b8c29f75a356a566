#include "match/BodyAspect.h"

#include <stdexcept>

#include "match/PhysicsHelpers.h"
#include "physics/QuibWorld.h"

namespace kelpo {

void BodyAspect::Initialize(bool isStatic, Vector2 position, const Polygon& polygon) {
  CheckIsFree();
  Body = &CreatePolygonBody(*TesselWorld, Entity(), isStatic, position, polygon, false);
}

void BodyAspect::InitializeCircle(bool isStatic, Vector2 position, float radius) {
  CheckIsFree();
  Body = &CreateCircleBody(*TesselWorld, Entity(), isStatic, position, radius, false);
}

void BodyAspect::Dispose() {
  if (Body != nullptr) TesselWorld->DestroyBody(Body);
  Body = nullptr;
}

void BodyAspect::CheckIsFree() const {
  if (Body != nullptr) throw std::logic_error("Body != null Reinitializing is not supported");
}

}  // namespace kelpo
