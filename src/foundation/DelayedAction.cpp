#include "foundation/DelayedAction.h"

#include <atomic>
#include <condition_variable>
#include <exception>
#include <mutex>

#include "foundation/LogManager.h"

namespace kelpo {
namespace {

// Returns false if the action was cancelled while waiting.
bool Wait(const std::stop_token& cancelled, TimeSpan delay) {
  std::mutex lock;
  std::unique_lock guard(lock);
  std::condition_variable_any wake;
  wake.wait_for(guard, cancelled, delay, [] { return false; });
  return !cancelled.stop_requested();
}

}  // namespace

DelayedAction DelayedAction::Schedule(TimeSpan delay, std::function<void()> action,
                                      std::function<void(std::uint64_t)> finalizeAction) {
  static std::atomic<std::uint64_t> lastId = 0;
  const std::uint64_t id = ++lastId;
  return {id, std::jthread([=](const std::stop_token& cancelled) {
            if (!Wait(cancelled, delay)) return;
            try {
              action();
              if (finalizeAction) finalizeAction(id);
            } catch (const std::exception& exception) {
              Error(LogOf<DelayedAction>(), "A delayed action failed.", exception);
            } catch (...) {
              Error(LogOf<DelayedAction>(), "A delayed action failed.");
            }
          })};
}

void DelayedAction::Dispose() {
  _timer.request_stop();
  if (!_timer.joinable()) return;
  if (_timer.get_id() == std::this_thread::get_id()) {
    _timer.detach();  // called by the action itself, and a thread can't join itself
  } else {
    _timer.join();
  }
}

}  // namespace kelpo
