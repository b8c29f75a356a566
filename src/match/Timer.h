#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/TimersService.h"

namespace kelpo {

// A timer. It belongs to the entity that has a property for it, and shows the same on client and server.
// Rules can use all its functions: they are evaluated again when the clock moves.
class Timer final : public Entity, public ISubEntity {
 public:
  Property<class TimersService*> TimersService{this, "TimersService", Replicated};
  Property<TimeSpan> Started{this, "Started", Replicated};
  Property<TimeSpan> Duration{this, "Duration", Replicated};
  Property<bool> StartRetrigger{this, "StartRetrigger", Replicated};  // toggles at every start
  Property<bool> IsStarted{this, "IsStarted", Replicated};

  void Start(TimeSpan duration);
  // For a timer that starts again and again and whose end a rule awaits. Never finishes before the next tick:
  // a timer without a length would stay finished, and the rule would notice only its first end.
  void Restart(TimeSpan duration) { Start(std::max<TimeSpan>(duration, std::chrono::milliseconds(1))); }
  void Stop() { IsStarted = false; }

  // These two are never negative.
  TimeSpan Elapsed() const { return std::max(SinceStart(), TimeSpan::zero()); }
  TimeSpan Remained() const { return std::max(Duration() - SinceStart(), TimeSpan::zero()); }
  // 0 at the start and 1 at the end. Continues to rise after that.
  float Progress() const { return float(SinceStart().count()) / float(Duration().count()); }

  bool IsFinished() const { return IsStarted && Remained() == TimeSpan::zero(); }
  bool IsInProgress() const { return IsStarted && Remained() > TimeSpan::zero(); }

 private:
  TimeSpan SinceStart() const { return TimersService->GameNow() - Started(); }
};

}  // namespace kelpo
