#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/TimersService.h"

namespace kelpo {

// Converts seconds in definitions to milliseconds. Clamps them, as the largest integer can mean "never".
constexpr int MsOf(int seconds) { return std::clamp(seconds, -1'000'000, 1'000'000) * 1000; }

// Timers by name, for the cooldowns and delays inside one entity. They aren't replicated. All times are in
// milliseconds; a time is over when strictly more has passed.
class NamedTimers final : public Entity, public ISubEntity {
 public:
  Property<class TimersService*> TimersService{this, "TimersService", Replicated};

  // Returns true at the first call, and then whenever this time has passed since it last returned true.
  bool Cooldown(std::string_view name, int ms);
  // Like Cooldown, but the first call only starts the timer and returns false.
  bool Delay(std::string_view name, int ms);

  void Start(std::string_view name) { SetStart(name, NowMs()); }
  void Reset(std::string_view name);
  bool IsFinished(std::string_view name, int ms) const;
  // True until Reset. A Timer, in contrast, is in progress only until its time is over.
  bool IsInProgress(std::string_view name) const { return Find(name) != nullptr; }

 private:
  int NowMs() const;
  const int* Find(std::string_view name) const;
  void SetStart(std::string_view name, int now);

  std::vector<std::pair<std::string, int>> _started;  // when each one began; an entity has only a few
};

}  // namespace kelpo
