#include "protocol/SmartLock.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/LogManager.h"

namespace kelpo {

SmartLock::Locker SmartLock::TryTake(std::chrono::milliseconds timeout, std::string who) {
  if (!_sync.try_lock_for(timeout)) {
    const auto current = _current.load();
    Warn(LogOf<SmartLock>(), fmt::format("Can not acquiring lock '{}' taken by '{}'", _name,
                                         current == nullptr ? "" : current->ToText()));
    throw std::runtime_error(fmt::format("Lock '{}' taking timeout", _name));
  }
  _owner = std::this_thread::get_id();
  ++_depth;
  auto holding = std::make_shared<Holding>(std::move(who));
  _current = holding;
  return {*this, std::move(holding)};
}

void SmartLock::Release() {
  if (_owner != std::this_thread::get_id()) return;
  if (--_depth == 0) _owner = std::thread::id();
  _sync.unlock();
}

}  // namespace kelpo
