#include "entities/NetEventLog.h"

#include <algorithm>
#include <span>

#include "entities/LoopProvider.h"

namespace kelpo {

NetEventLog::NetEventLog(const LoopProvider& loop) : _loop(loop) { _events.reserve(1024); }

int NetEventLog::LastEventIdx() const {
  return _first == _events.size() ? -1 : CommonOf(_events.back()).Number;
}

std::vector<AnyNetEvent> NetEventLog::Since(int lastRead) const {
  const int count = LastEventIdx() - lastRead;
  const std::ptrdiff_t kept = std::ptrdiff_t(_events.size() - _first);
  if (count <= 0 || kept == 0) return {};
  return {_events.end() - std::min<std::ptrdiff_t>(count, kept), _events.end()};
}

void NetEventLog::ClearOld() {
  const int oldest = Frame() - MaxFramesSaved;
  const auto isOld = [oldest](const AnyNetEvent& event) { return CommonOf(event).Frame < oldest; };
  const auto rest = std::span(_events).subspan(_first);
  _first += std::size_t(std::ranges::partition_point(rest, isOld) - rest.begin());
  if (_first * 2 <= _events.size()) return;
  _events.erase(_events.begin(), _events.begin() + std::ptrdiff_t(_first));
  _first = 0;
}

void NetEventLog::ClearAll() {
  _events.clear();
  _first = 0;
}

int NetEventLog::Frame() const { return _loop.FrameNumber; }

}  // namespace kelpo
