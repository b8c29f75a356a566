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
  const int now = NowMs();
  const int* const started = Find(name);
  if (started != nullptr && now - *started <= ms) return false;
  const bool isOver = started != nullptr;
  SetStart(name, now);
  return isOver;
}

void NamedTimers::Reset(std::string_view name) {
  if (const auto found = _started.find(name); found != _started.end()) _started.erase(found);
}

bool NamedTimers::IsFinished(std::string_view name, int ms) const {
  const int* const started = Find(name);
  return started != nullptr && NowMs() - *started > ms;
}

int NamedTimers::NowMs() const {
  return int(std::chrono::duration_cast<std::chrono::milliseconds>(TimersService->GameNow()).count());
}

const int* NamedTimers::Find(std::string_view name) const {
  const auto found = _started.find(name);
  return found == _started.end() ? nullptr : &found->second;
}

void NamedTimers::SetStart(std::string_view name, int now) {
  if (const auto found = _started.find(name); found != _started.end()) {
    found->second = now;
  } else {
    _started.emplace(name, now);
  }
}

}  // namespace kelpo
