#pragma once

#include <vector>

#include "foundation/ICoroutineManager.h"

namespace kelpo {

// The scheduler. In each frame, the routine that was started last runs first.
class CoroutineManagerBase : public ICoroutineManager {
 public:
  // Reserves space for `initializeSize` routines; removes empty slots every `framesUntilMaintenance` frames.
  explicit CoroutineManagerBase(std::size_t initializeSize = 64, std::uint32_t framesUntilMaintenance = 60);

  bool IsPaused() const override { return _isPaused; }
  void SetPaused(bool isPaused) override { _isPaused = isPaused; }
  float LastDeltaTime() const override { return _lastDeltaTime; }
  std::shared_ptr<CoroutineProcess> RunCoroutine(Coroutine coroutine, std::uint64_t tag = 0,
                                                 std::function<void()> onKill = nullptr) override;
  YieldData WaitForCoroutine(const std::shared_ptr<CoroutineProcess>& process) override;
  void KillCoroutines(std::uint64_t tag) override;
  void KillAllCoroutines() override;
  std::uint64_t NewCoroutineTag() override { return _nextCoroutineId++; }
  std::shared_ptr<CoroutineProcess> WaitAndInvoke(float delay, std::function<void()> action,
                                                  std::uint64_t tag = 0) override;
  void Update(float deltaTime) override;
  void Dispose() override;

  // In the order in which they were started. May include finished routines until the next Update.
  std::vector<std::shared_ptr<CoroutineProcess>> Processes() const;

 private:
  template <typename Condition>
  void KillWhere(Condition condition);
  void Maintenance();

  std::vector<std::shared_ptr<CoroutineProcess>> _processes;  // null for a finished routine
  std::uint64_t _framesUntilMaintenance;
  std::uint64_t _lastFrameMaintenance = 0;
  std::uint64_t _currentFrame = 0;
  std::uint64_t _nextCoroutineId = 1;
  bool _isPaused = false;
  float _lastDeltaTime = 0;
};

}  // namespace kelpo
