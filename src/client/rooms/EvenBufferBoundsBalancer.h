#pragma once

#include <vector>

#include "foundation/IClock.h"

namespace kelpo {

// Sets the bounds of a match's jitter buffer: how many of the server's messages are held back, so that each
// tick has one although they arrive unevenly. The bounds are recomputed every two seconds from the number of
// buffered messages and how much it varied.
class EvenBufferBoundsBalancer {
 public:
  explicit EvenBufferBoundsBalancer(const IClock& clock) : _clock(clock), _start(clock.Now()) {}

  int MinCount = 0;  // with fewer messages, the match waits
  int MaxCount = 2;  // with more messages, the match catches up

  // For tests: holds back FakeDelay messages, whatever arrives.
  bool IsEnabledFakeDelay = false;
  int FakeDelay = 0;

  // Called after a tick with the number of messages left.
  void Process(int currentBufferCount);

  void SetDefaultMinMax();
  void Clean();  // drops the samples and restores the default bounds

 private:
  const IClock& _clock;
  DateTime _start;
  std::vector<int> _counts;
  std::vector<int> _differences;
  int _lastBufferCount = 0;
};

}  // namespace kelpo
