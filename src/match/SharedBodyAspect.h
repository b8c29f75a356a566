#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Actor;
class Polygon;
class QuibBody;
class QuibWorld;

// The bodies of an actor that moves by itself, not with the step of the world: one where the match is
// decided, and one where a client predicts it. In a world only one of them is there.
class SharedBodyAspect final : public Entity, public ISubEntity {
 public:
  Property<class Actor*> Actor{this, "Actor", Replicated | HoldsOwner};
  Service<QuibWorld> World{this, "World"};

  Link<QuibBody> Body = nullptr;
  Link<QuibBody> BodyClient = nullptr;

  void Initialize(bool isStatic, Vector2 position, const Polygon& polygon);
  void InitializeCircle(bool isStatic, Vector2 position, float radius);
  void InitializeClient(bool isStatic, Vector2 position, const Polygon& polygon);
  void InitializeCircleClient(bool isStatic, Vector2 position, float radius);
  void Finish();
  void FinishClient();
};

}  // namespace kelpo
