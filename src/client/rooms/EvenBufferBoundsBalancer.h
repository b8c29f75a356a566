#pragma once

#include <vector>

#include "foundation/IClock.h"

namespace kelpo {

// Decides how many of the server's messages a match keeps waiting, so that one can be taken in each tick
// though they arrive unevenly. Every two seconds it looks anew at how many there were and how much that
// changed.
class EvenBufferBoundsBalancer {
 public:
  explicit EvenBufferBoundsBalancer(const IClock& clock) : _clock(clock), _start(clock.Now()) {}

  int MinCount = 0;  // with fewer the match waits,
  int MaxCount = 2;  // with more it catches up

  // For tests: always this many.
  bool IsEnabledFakeDelay = false;
  int FakeDelay = 0;

  // After each tick: how many are left.
  void Process(int currentBufferCount);

  void SetDefaultMinMax();
  void Clean();  // forgets what it saw

 private:
  const IClock& _clock;
  DateTime _start;
  std::vector<int> _counts;
  std::vector<int> _differences;
  int _lastBufferCount = 0;
};

}  // namespace kelpo
