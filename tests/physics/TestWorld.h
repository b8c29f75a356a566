#pragma once

#include "foundation/Polygon.h"
#include "physics/QuibWorld.h"

namespace kelpo {

// A world with steps of 0.1 seconds and without damping, and with functions for simple bodies.
class TestWorld : public QuibWorld {
 public:
  explicit TestWorld(int historyLength = 0, float damping = 1) : QuibWorld(historyLength, damping) {
    DeltaTime = 0.1f;
  }

  QuibBody& Circle(Vector2 position, float radius, Vector2 velocity = {}) {
    QuibBody& body = *CreateDynamicBody(position, 0, {CreateCircleWorldSpace(position, radius)});
    body.SetLinearVelocity(velocity);
    return body;
  }
  QuibBody& Box(Vector2 position, float size, Vector2 velocity = {}) {
    QuibBody& body = *CreateDynamicBody(position, 0, {BoxShape(size)});
    body.SetLinearVelocity(velocity);
    return body;
  }
  QuibBody& Wall(Vector2 position, float size) { return *CreateStaticBody(position, {BoxShape(size)}); }

 private:
  QuibShape* BoxShape(float size) { return CreatePolygonBodySpace(Polygon::NewBox(size).Points); }
};

}  // namespace kelpo
