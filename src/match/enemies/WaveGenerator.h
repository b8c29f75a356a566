#pragma once

#include "entities/Property.h"

namespace kelpo {

class Timer;

// Sends the enemies in waves.
class WaveGenerator final : public Entity {
 public:
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Property<Timer*> WaveTimer{this, "WaveTimer"};  // until the next wave
  Property<int> WaveNumber{this, "WaveNumber"};   // from 1
  Property<class Match*> Match{this, "Match"};
  Service<class Rnd> Rnd{this, "Rnd"};
};

}  // namespace kelpo
