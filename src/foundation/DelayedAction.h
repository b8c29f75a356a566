#pragma once

#include <cstdint>
#include <functional>
#include <thread>

#include "foundation/TimeSpan.h"

namespace kelpo {

// Something done once, later, on a thread of its own. Letting go of the handle cancels what hasn't
// begun and waits for what has. An error goes to the log.
class [[nodiscard]] DelayedAction {
 public:
  // `finalizeAction` gets the handle's Id, and runs unless the action failed.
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
