#include "match/NamedTimers.h"

namespace kelpo {

bool NamedTimers::Cooldown(std::string_view name, int ms) {
  const int now = NowMs();
  const int* const started = Find(name);
  if (started != nullptr && now - *started <= ms) return false;
  SetStart(name, now);
  return true;
}

bool NamedTimers::Delay(std::string_view name, int ms) {
  const bool hasStarted = IsInProgress(name);
  return Cooldown(name, ms) && hasStarted;
}

void NamedTimers::Reset(std::string_view name) {
  std::erase_if(_started, [name](const auto& timer) { return timer.first == name; });
}

bool NamedTimers::IsFinished(std::string_view name, int ms) const {
  const int* const started = Find(name);
  return started != nullptr && NowMs() - *started > ms;
}

int NamedTimers::NowMs() const {
  return int(std::chrono::duration_cast<std::chrono::milliseconds>(TimersService->GameNow()).count());
}

const int* NamedTimers::Find(std::string_view name) const {
  for (const auto& [started, ms] : _started) {
    if (started == name) return &ms;
  }
  return nullptr;
}

void NamedTimers::SetStart(std::string_view name, int now) {
  Reset(name);
  _started.emplace_back(name, now);
}

}  // namespace kelpo
