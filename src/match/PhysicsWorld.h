#pragma once

#include "entities/MDictionary.h"
#include "match/ModelPool.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class PhysicsBodyToDebug;
class QuibBody;
class QuibWorld;

// Moves the bodies of the match, once in every tick of the server.
class PhysicsWorld final : public Entity, public ISteppable {
 public:
  Service<QuibWorld> World{this, "World"};
  Property<ModelPool<PhysicsBodyToDebug>*> DebugBodiesPool{this, "DebugBodiesPool", OwnsContent};
  Property<MDictionary<std::int64_t, PhysicsBodyToDebug*>*> DebugBodies{this, "DebugBodies"};

  void Step() override;

  // Sends the current outlines of all bodies with SendDebugInfo to the clients. The game doesn't call this:
  // it is for debugging.
  void ProcessDebugBodies();

 private:
  void Show(const QuibBody& body);
};

}  // namespace kelpo
