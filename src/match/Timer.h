#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/TimersService.h"

namespace kelpo {

// Tells when something is over that takes a while. It belongs to the entity that has a property for it, and
// says the same on both sides. Rules may ask it whatever they like: they are told when the clock moves.
class Timer final : public Entity, public ISubEntity {
 public:
  Property<class TimersService*> TimersService{this, "TimersService", Replicated};
  Property<TimeSpan> Started{this, "Started", Replicated};
  Property<TimeSpan> Duration{this, "Duration", Replicated};
  Property<bool> StartRetrigger{this, "StartRetrigger", Replicated};  // turns over at every start
  Property<bool> IsStarted{this, "IsStarted", Replicated};

  void Start(TimeSpan duration);
  void Stop() { IsStarted = false; }

  // These two are never negative.
  TimeSpan Elapsed() const { return std::max(SinceStart(), TimeSpan::zero()); }
  TimeSpan Remained() const { return std::max(Duration() - SinceStart(), TimeSpan::zero()); }
  // From 0 to 1, and on.
  float Progress() const { return float(SinceStart().count()) / float(Duration().count()); }

  bool IsFinished() const { return IsStarted && Remained() == TimeSpan::zero(); }
  bool IsInProgress() const { return IsStarted && Remained() > TimeSpan::zero(); }

 private:
  TimeSpan SinceStart() const { return TimersService->GameNow() - Started(); }
};

}  // namespace kelpo
