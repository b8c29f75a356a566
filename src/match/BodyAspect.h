#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Link.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Polygon;
class QuibBody;
class QuibWorld;

// The body of an entity in the match's physics. The body's UserData points to the entity.
class BodyAspect final : public Entity, public ISubEntity {
 public:
  Property<class Entity*> Entity{this, "Entity", HoldsOwner | OneToOne};
  Service<QuibWorld> TesselWorld{this, "TesselWorld"};  // the physics of this match

  Link<QuibBody> Body = nullptr;  // null if the definitions give the entity no valid size

  void Initialize(bool isStatic, Vector2 position, const Polygon& polygon);
  void InitializeCircle(bool isStatic, Vector2 position, float radius);
  void Dispose();

 private:
  void CheckIsFree() const;
};

}  // namespace kelpo
