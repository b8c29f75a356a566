#pragma once

#include <cstdint>
#include <functional>
#include <thread>

#include "foundation/TimeSpan.h"

namespace kelpo {

// Runs an action once after a delay, on a thread of its own. Destroying the handle cancels the action, or
// waits for it if it has begun. Its exceptions are logged.
class [[nodiscard]] DelayedAction {
 public:
  // When the action has succeeded, `finalizeAction` is called with the handle's Id.
  static DelayedAction Schedule(TimeSpan delay, std::function<void()> action,
                                std::function<void(std::uint64_t)> finalizeAction = {});

  DelayedAction(DelayedAction&&) = default;
  ~DelayedAction() { Dispose(); }

  void Dispose();
  std::uint64_t Id() const { return _id; }

 private:
  DelayedAction(std::uint64_t id, std::jthread timer) : _id(id), _timer(std::move(timer)) {}

  std::uint64_t _id;
  std::jthread _timer;
};

}  // namespace kelpo
