#include "foundation/CoroutineManagerBase.h"

#include <algorithm>
#include <stdexcept>

namespace kelpo {

namespace {

// Yields the remaining waits of the other routine until it is done.
Generator<float> WaitForProcess(std::shared_ptr<CoroutineProcess> process) {
  while (!process->IsDone()) co_yield process->RemainingWaitTime();
}

Coroutine WaitAndInvokeCoroutine(float delay, std::function<void()> action) {
  if (!action) co_return;
  co_yield std::max(delay, 0.0f);
  action();
}

}  // namespace

CoroutineManagerBase::CoroutineManagerBase(std::size_t initializeSize, std::uint32_t framesUntilMaintenance)
    : _framesUntilMaintenance(framesUntilMaintenance) {
  _processes.reserve(initializeSize);
}

std::shared_ptr<CoroutineProcess> CoroutineManagerBase::RunCoroutine(Coroutine coroutine, std::uint64_t tag,
                                                                     std::function<void()> onKill) {
  if (coroutine.IsEmpty()) throw std::invalid_argument("coroutine");
  if (coroutine.IsShared()) {  // without another copy, it can't be running already
    for (const auto& process : _processes) {
      if (process != nullptr && process->Runs(coroutine)) return process;
    }
  }
  auto process = std::make_shared<CoroutineProcess>(std::move(coroutine), tag, std::move(onKill));
  _processes.push_back(process);
  process->Process(0);
  return process;
}

YieldData CoroutineManagerBase::WaitForCoroutine(const std::shared_ptr<CoroutineProcess>& process) {
  if (process == nullptr || process->IsDone() || std::ranges::find(_processes, process) == _processes.end()) {
    return {};
  }
  return WaitForProcess(process);
}

void CoroutineManagerBase::KillCoroutines(std::uint64_t tag) {
  KillWhere([tag](const CoroutineProcess& process) { return process.Tag() == tag; });
}

void CoroutineManagerBase::KillAllCoroutines() {
  KillWhere([](const CoroutineProcess&) { return true; });
}

// Routines that are started by a kill callback are appended behind `count`, and aren't killed.
template <typename Condition>
void CoroutineManagerBase::KillWhere(Condition condition) {
  const std::size_t count = _processes.size();
  for (std::size_t i = 0; i < count; ++i) {
    if (_processes[i] != nullptr && condition(*_processes[i])) _processes[i]->Kill();
  }
}

std::shared_ptr<CoroutineProcess> CoroutineManagerBase::WaitAndInvoke(float delay,
                                                                      std::function<void()> action,
                                                                      std::uint64_t tag) {
  return RunCoroutine(WaitAndInvokeCoroutine(delay, std::move(action)), tag);
}

void CoroutineManagerBase::Update(float deltaTime) {
  if (_isPaused) return;
  _lastDeltaTime = deltaTime;

  for (std::size_t i = _processes.size(); i-- > 0;) {
    CoroutineProcess* process = _processes[i].get();
    if (process == nullptr) continue;
    process->Process(deltaTime);
    if (process->IsDone()) {
      const auto done = std::move(_processes[i]);  // empties the slot before destructors run
    }
  }

  ++_currentFrame;
  if (_currentFrame - _lastFrameMaintenance > _framesUntilMaintenance) Maintenance();
}

void CoroutineManagerBase::Maintenance() {
  _lastFrameMaintenance = _currentFrame;
  std::erase(_processes, nullptr);
}

void CoroutineManagerBase::Dispose() {
  _isPaused = true;
  KillAllCoroutines();
}

std::vector<std::shared_ptr<CoroutineProcess>> CoroutineManagerBase::Processes() const {
  auto processes = _processes;
  std::erase(processes, nullptr);
  return processes;
}

}  // namespace kelpo
