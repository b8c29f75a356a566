#include "entities/LoopProvider.h"

#include <utility>

namespace kelpo {

void LoopProvider::Init(TimeSpan frameDuration) {
  FrameDuration = frameDuration;
  Reset();
}

void LoopProvider::Reset() {
  FrameNumber = 0;
  GameNow = {};
}

void LoopProvider::Update() {
  GameNow += FrameDuration;
  ++FrameNumber;
  RunPosted();
  std::erase_if(_callbacks, [](const auto& callback) { return callback.expired(); });
  for (const std::weak_ptr<const Action>& weak : std::vector(_callbacks)) {
    if (const Handle callback = weak.lock()) (*callback)();
  }
}

void LoopProvider::Post(Action action) {
  const std::lock_guard lock(_mutex);
  _posted.push_back(std::move(action));
}

LoopProvider::Handle LoopProvider::OnUpdate(Action callback) {
  auto handle = std::make_shared<const Action>(std::move(callback));
  _callbacks.push_back(handle);
  return handle;
}

// Takes one action at a time, so that after an exception the others are left for the next frame.
void LoopProvider::RunPosted() {
  for (;;) {
    Action action;
    {
      const std::lock_guard lock(_mutex);
      if (_posted.empty()) return;
      action = std::move(_posted.front());
      _posted.pop_front();
    }
    action();
  }
}

}  // namespace kelpo
