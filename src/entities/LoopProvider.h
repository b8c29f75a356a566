#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "foundation/TimeSpan.h"

namespace kelpo {

// The clock of one match world. The world's owner calls Update for each frame; everything in the world
// happens within that call.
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
  // Runs one frame: advances the clock, runs the actions that were posted, then calls the callbacks.
  void Update();

  // Runs the action in the next Update. This is the only function that other threads may call.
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
