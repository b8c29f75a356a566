#include "client/link/PingHandler.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "foundation/LogManager.h"

namespace kelpo {
namespace {

constexpr float PingSendDelay = 0.5f;  // seconds
constexpr int BadConnectionThresholdMs = 500;
constexpr int DisconnectThresholdMs = 5000;
constexpr int BadConnectionCriticalDurationMs = 10000;

double Milliseconds(TimeSpan span) { return std::chrono::duration<double, std::milli>(span).count(); }

}  // namespace

PingHandler::PingHandler(GameServerAPI& api, ICoroutineManager& routines, const IClock& clock)
    : _api(api), _routines(routines), _clock(clock), _coroutineTag(routines.NewCoroutineTag()) {}

void PingHandler::Initialize() {
  if (std::exchange(_isInitialized, true)) return;
  _api.HandleMessage(this, &PingHandler::HandlePongResponse);
  _routines.RunCoroutine(Measure(), _coroutineTag);
}

void PingHandler::Dispose() {
  if (!std::exchange(_isInitialized, false)) return;
  _routines.KillCoroutines(_coroutineTag);
  _api.RemoveAllHandlers(this);
  _measured = {};
  IsBadConnection = false;
  IsCriticalPing = false;
}

Coroutine PingHandler::Measure() {
  while (true) {
    Trace(LogOf<PingHandler>(), "SEND PING!");
    _measured.SendingTimes[_measured.NextId] = _clock.Now();
    _api.Ping(_measured.NextId++);
    PublishUpdate();
    co_yield PingSendDelay;
  }
}

void PingHandler::HandlePongResponse(const PingDtoA2A& pong) {
  const auto sent = _measured.SendingTimes.extract(pong.RequestId);
  if (sent.empty()) return;
  auto& values = _measured.LastValues;
  values[_measured.Answers++ % values.size()] = Milliseconds(_api.Arrived - sent.mapped());
}

double PingHandler::AveragePingMs() const {
  const auto& values = _measured.LastValues;
  return std::accumulate(values.begin(), values.end(), 0.0) / double(values.size());
}

int PingHandler::PingValueMs() const {
  const double average = AveragePingMs();
  if (_measured.SendingTimes.empty()) return static_cast<int>(average);
  return static_cast<int>(
      std::max(average, Milliseconds(_clock.Now() - _measured.SendingTimes.begin()->second)));
}

int PingHandler::BadConnectionDurationMs() const {
  if (!IsBadConnection) return 0;
  return static_cast<int>(Milliseconds(_clock.Now() - _measured.BadConnectionStartTime));
}

void PingHandler::PublishUpdate() {
  const int ping = PingValueMs();
  if (IsBadConnection.Set(ping > BadConnectionThresholdMs) && IsBadConnection) {
    _measured.BadConnectionStartTime = _clock.Now();
  }
  IsCriticalPing = ping > DisconnectThresholdMs ||
                   (IsBadConnection && BadConnectionDurationMs() > BadConnectionCriticalDurationMs);
  Trace(LogOf<PingHandler>(), [&] {
    return fmt::format(
        "PINGHANDLER STATE: IsBadConnection: {}; IsCriticalPing: {}; AveragePingMs: {}; PingValueMs: {}",
        IsBadConnection(), IsCriticalPing(), AveragePingMs(), ping);
  });
}

}  // namespace kelpo
