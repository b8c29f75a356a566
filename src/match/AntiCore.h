#pragma once

#include <memory>
#include <vector>

#include "entities/World.h"

namespace kelpo {

class QuibWorld;
class Rnd;

// One match world with what its entities are given by their `Service` properties: the parts of the world, its
// physics, and a random generator for each. Several live side by side in one process and know nothing of each
// other.
class AntiCore : public World {
 public:
  explicit AntiCore(int playerId);
  ~AntiCore();

  // The frame of the wall clock, by which predictions are counted. Everything else goes by the ticks that
  // ran.
  int CurrentFrameId = 0;

  QuibWorld& Physics() { return *_physics; }

 private:
  Rnd* CreateRnd(const Entity* asking);

  // Here, not with the entity that steps it: others give back their bodies when that one is gone.
  std::unique_ptr<QuibWorld> _physics;
  std::vector<std::unique_ptr<Rnd>> _generators;
};

}  // namespace kelpo
