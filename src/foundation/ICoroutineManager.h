#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "foundation/Coroutine.h"
#include "foundation/CoroutineProcess.h"

namespace kelpo {

// Runs routines (see Coroutine.h) on the main thread, one step at a time. All timed work uses it.
//
// A class that starts routines gets a tag once, starts them under it, and kills the tag in its destructor: a
// killed routine never runs again. Tag 0 is for routines that need no group.
class ICoroutineManager {
 public:
  virtual ~ICoroutineManager() = default;

  // While paused, the routines don't advance; new ones still run up to their first wait.
  virtual bool IsPaused() const = 0;
  virtual void SetPaused(bool isPaused) = 0;

  // The length of the last frame that wasn't paused, in seconds.
  virtual float LastDeltaTime() const = 0;

  // Runs the routine up to its first wait, at once. If the same routine is running already, returns its
  // process instead. `onKill` is called when the routine is killed, not when it finishes.
  virtual std::shared_ptr<CoroutineProcess> RunCoroutine(Coroutine coroutine, std::uint64_t tag = 0,
                                                         std::function<void()> onKill = nullptr) = 0;

  // Returns what a routine must yield to wait until another one is done.
  virtual YieldData WaitForCoroutine(const std::shared_ptr<CoroutineProcess>& process) = 0;

  virtual void KillCoroutines(std::uint64_t tag) = 0;
  virtual void KillAllCoroutines() = 0;
  virtual std::uint64_t NewCoroutineTag() = 0;

  // Calls the action after `delay` seconds, in the next frame at the earliest.
  virtual std::shared_ptr<CoroutineProcess> WaitAndInvoke(float delay, std::function<void()> action,
                                                          std::uint64_t tag = 0) = 0;

  // Runs one frame. An exception from a routine ends that routine, skips the others in this frame, and is
  // passed on to the caller.
  virtual void Update(float deltaTime) = 0;

  // Pauses for good and kills all routines.
  virtual void Dispose() = 0;
};

}  // namespace kelpo
