#pragma once

#include <memory>
#include <vector>

#include "entities/World.h"

namespace kelpo {

class QuibWorld;
class Rnd;

// The world of one match. It also provides what its entities get by their `Service` properties: the parts of
// the world, its physics, and a random generator for each entity. A process can have several worlds.
class AntiCore : public World {
 public:
  explicit AntiCore(int playerId);
  ~AntiCore();

  // The current frame by the wall clock. Only predictions use it; everything else counts executed ticks.
  int CurrentFrameId = 0;

  QuibWorld& Physics() { return *_physics; }

 private:
  Rnd* CreateRnd(const Entity* asking);

  // Not owned by the PhysicsWorld entity, because other entities still destroy their bodies after its end.
  std::unique_ptr<QuibWorld> _physics;
  std::vector<std::unique_ptr<Rnd>> _generators;
};

}  // namespace kelpo
