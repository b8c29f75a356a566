#pragma once

#include "foundation/IClock.h"
#include "protocol/ConnectionMessages.h"

namespace kelpo {

// Which level is played today, by the calendar of the definitions.
class Schedule {
 public:
  explicit Schedule(const IClock& clock) : _clock(clock) {}

  ScheduleLocationS2C Today() const;
  int Level() const;

  // For the developers' tools: plays this level from now on; 0: follows the calendar again.
  void Choose(int level) { _chosen = level; }

 private:
  const IClock& _clock;
  int _chosen = 0;
};

}  // namespace kelpo
