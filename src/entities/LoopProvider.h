#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "foundation/TimeSpan.h"

namespace kelpo {

// The clock of one match world. Somebody outside decides when a frame happens and calls Update; everything
// in the world happens inside it.
class LoopProvider {
 public:
  using Action = std::function<void()>;

  int FrameNumber = 0;
  TimeSpan FrameDuration{};
  TimeSpan GameNow{};
  int MsSinceStart() const {
    return int(std::chrono::duration_cast<std::chrono::milliseconds>(GameNow).count());
  }

  void Init(TimeSpan frameDuration);
  void Reset();
  // One frame: the clock moves on, then what other threads posted is done, then the callbacks are called.
  void Update();

  // The one way into the world from another thread.
  void Post(Action action);

  // The callback is called once a frame, from the next one on, for as long as the handle lives.
  using Handle = std::shared_ptr<const Action>;
  [[nodiscard]] Handle OnUpdate(Action callback);

 private:
  void RunPosted();

  std::mutex _mutex;
  std::deque<Action> _posted;
  std::vector<std::weak_ptr<const Action>> _callbacks;
};

}  // namespace kelpo
