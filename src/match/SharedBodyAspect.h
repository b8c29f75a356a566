#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Actor;
class Polygon;
class QuibBody;
class QuibWorld;

// The shared body of an actor (see QuibBody::IsSharedBody). Body exists in the server's world, BodyClient in
// a client's world. Players of bots in the server's world have both.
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
