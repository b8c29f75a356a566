#pragma once

#include <array>
#include <map>

#include "client/link/GameServerAPI.h"
#include "foundation/ICoroutineManager.h"
#include "reactive/Reactive.h"

namespace kelpo {

// Measures the ping to the game server during a match. A ping without an answer counts, too, as soon as it
// takes longer than the average of the last answers.
class PingHandler final : public ReactiveObject {
 public:
  PingHandler(GameServerAPI& api, ICoroutineManager& routines, const IClock& clock);
  ~PingHandler() override { Dispose(); }

  Reactive<bool> IsBadConnection{this, "IsBadConnection"};
  Reactive<bool> IsCriticalPing{this, "IsCriticalPing"};  // bad for long, or very bad
  int PingValueMs() const;
  int BadConnectionDurationMs() const;  // 0 if the connection is good

  // Start and stop the measurement. It can be started again.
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
