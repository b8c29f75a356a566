#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/TimersService.h"

namespace kelpo {

// For definitions that count in seconds: "never" may be the largest number there is.
constexpr int MsOf(int seconds) { return std::clamp(seconds, -1'000'000, 1'000'000) * 1000; }

// Times by name, for the cool-downs and delays inside one entity. All in milliseconds; the other side knows
// nothing of them. Time is up when strictly more has passed.
class NamedTimers final : public Entity, public ISubEntity {
 public:
  Property<class TimersService*> TimersService{this, "TimersService", Replicated};

  // True the first time, then once whenever so much has passed since it was true.
  bool Cooldown(std::string_view name, int ms);
  // The same, but the first time only starts the clock.
  bool Delay(std::string_view name, int ms);

  void Start(std::string_view name) { Stamp(name, NowMs()); }
  void Reset(std::string_view name);
  bool IsFinished(std::string_view name, int ms) const;
  bool IsInProgress(std::string_view name) const { return Find(name) != nullptr; }  // until it is reset

 private:
  int NowMs() const;
  const int* Find(std::string_view name) const;
  void Stamp(std::string_view name, int now);

  std::map<std::string, int, std::less<>> _started;
};

}  // namespace kelpo
