#pragma once

#include "foundation/Rnd.h"
#include "foundation/Vector2.h"

namespace kelpo {

// The random decisions of bots.
class BotRandom {
 public:
  explicit BotRandom(Rnd& rnd) : _rnd(rnd) {}

  bool Probable(float probability) { return _rnd.NextUnit() < probability; }
  bool IsTrue() { return _rnd.NextUnit() > 0.5; }
  int Next(int max, int min) { return max <= min ? min : _rnd.InsideInterval(min, max); }
  float ValueOne() { return static_cast<float>((_rnd.NextUnit() - 0.5) * 2); }
  Vector2 RandomDirection() {
    const float x = ValueOne();
    return {x, ValueOne()};
  }

 private:
  Rnd& _rnd;
};

}  // namespace kelpo
