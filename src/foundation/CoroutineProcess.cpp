#include "foundation/CoroutineProcess.h"

#include <utility>

namespace kelpo {

CoroutineProcess::CoroutineProcess(Coroutine coroutine, std::uint64_t tag, std::function<void()> onKill)
    : _tag(tag), _coroutine(std::move(coroutine)), _onKill(std::move(onKill)) {}

void CoroutineProcess::Process(float deltaTime) {
  if (_isDone || !IsWaitOver(deltaTime)) return;

  if (!_coroutine.Advance()) {
    _isDone = true;
    return;
  }
  const YieldData wait = _coroutine.Current();
  _waits = wait.Enumerator;
  _totalWaitTime = _waits.Advance() ? _waits.Current() : wait.Time;
}

bool CoroutineProcess::IsWaitOver(float deltaTime) {
  if (!std::exchange(_isStarted, true)) return true;

  _currentWaitTime += deltaTime;
  if (_currentWaitTime < _totalWaitTime) return false;
  _currentWaitTime = _totalWaitTime = 0;  // time beyond the wait doesn't shorten the next one

  if (!_waits.Advance()) return true;
  _totalWaitTime = _waits.Current();
  return false;
}

void CoroutineProcess::Kill() {
  if (std::exchange(_isDone, true)) return;
  const auto onKill = std::exchange(_onKill, nullptr);
  if (onKill) onKill();
  _coroutine.End();
  _waits.End();
}

}  // namespace kelpo
