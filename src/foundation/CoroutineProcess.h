#pragma once

#include <cstdint>
#include <functional>

#include "foundation/Coroutine.h"

namespace kelpo {

// A routine that was started. Once it is done, it never runs again.
class CoroutineProcess {
 public:
  CoroutineProcess(Coroutine coroutine, std::uint64_t tag, std::function<void()> onKill);

  // Reduces the wait by `deltaTime` seconds and, when it is over, runs the routine up to its next wait.
  void Process(float deltaTime);

  // Ends the routine and calls its kill callback. The routine may do this itself while it runs.
  void Kill();

  bool IsDone() const { return _isDone; }
  bool IsStarted() const { return _isStarted; }
  std::uint64_t Tag() const { return _tag; }
  float RemainingWaitTime() const { return _totalWaitTime - _currentWaitTime; }
  bool Runs(const Coroutine& coroutine) const { return _coroutine == coroutine; }

 private:
  bool IsWaitOver(float deltaTime);

  bool _isDone = false;
  bool _isStarted = false;
  float _totalWaitTime = 0;
  float _currentWaitTime = 0;
  std::uint64_t _tag;
  Generator<float> _waits;
  Coroutine _coroutine;
  std::function<void()> _onKill;
};

}  // namespace kelpo
