#pragma once

#include <array>
#include <map>

#include "client/link/GameServerAPI.h"
#include "foundation/ICoroutineManager.h"
#include "reactive/Reactive.h"

namespace kelpo {

// Measures how long the game server takes to answer, during a match. What isn't answered yet counts as well,
// once it takes longer than the others did.
class PingHandler final : public ReactiveObject {
 public:
  PingHandler(GameServerAPI& api, ICoroutineManager& routines, const IClock& clock);
  ~PingHandler() override { Dispose(); }

  Reactive<bool> IsBadConnection{this, "IsBadConnection"};
  Reactive<bool> IsCriticalPing{this, "IsCriticalPing"};  // bad for long, or very bad
  int PingValueMs() const;
  int BadConnectionDurationMs() const;  // of the present one

  // From the one to the other, and perhaps again.
  void Initialize();
  void Dispose();

 private:
  Coroutine Measure();
  void HandlePongResponse(const PingDtoA2A& pong);
  double AveragePingMs() const;
  void PublishUpdate();

  struct Measured {
    std::map<int, DateTime> SendingTimes;  // of the requests without an answer; the first is the oldest
    std::array<double, 5> LastValues{};    // milliseconds
    std::size_t Answers = 0;
    int NextId = 0;
    DateTime BadConnectionStartTime;
  };

  GameServerAPI& _api;
  ICoroutineManager& _routines;
  const IClock& _clock;
  const std::uint64_t _coroutineTag;
  bool _isInitialized = false;
  Measured _measured;
};

}  // namespace kelpo
