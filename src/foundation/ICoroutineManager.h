#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "foundation/Coroutine.h"
#include "foundation/CoroutineProcess.h"

namespace kelpo {

// Runs routines on the main thread, one step at a time, and is asked for by whoever has timed work.
//
// Whoever starts routines takes a tag once, starts them under it and kills it when it ends:
// a killed routine never takes another step. Tag 0 is for routines that nobody groups.
class ICoroutineManager {
 public:
  virtual ~ICoroutineManager() = default;

  // While paused no time passes for the routines; new ones still take their first step.
  virtual bool IsPaused() const = 0;
  virtual void SetPaused(bool isPaused) = 0;

  // The length of the last frame that wasn't paused, in seconds.
  virtual float LastDeltaTime() const = 0;

  // Runs the routine up to its first wait, at once. A routine that is running already isn't started
  // again. The callback runs when the routine is killed, not when it finishes.
  virtual std::shared_ptr<CoroutineProcess> RunCoroutine(Coroutine coroutine, std::uint64_t tag = 0,
                                                         std::function<void()> onKill = nullptr) = 0;

  // To be yielded by a routine that goes on when another one is done.
  virtual YieldData WaitForCoroutine(const std::shared_ptr<CoroutineProcess>& process) = 0;

  virtual void KillCoroutines(std::uint64_t tag) = 0;
  virtual void KillAllCoroutines() = 0;
  virtual std::uint64_t NewCoroutineTag() = 0;

  // Calls the action after so many seconds, in the next frame at the earliest.
  virtual std::shared_ptr<CoroutineProcess> WaitAndInvoke(float delay, std::function<void()> action,
                                                          std::uint64_t tag = 0) = 0;

  // One frame. An error of a routine ends that routine and leaves the rest of the frame out.
  virtual void Update(float deltaTime) = 0;

  // Pauses for good and kills all routines.
  virtual void Dispose() = 0;
};

}  // namespace kelpo
