#pragma once

#include <functional>
#include <memory>

#include "foundation/ICoroutineManager.h"

namespace kelpo {

// Calls onUpdate in every frame with the part of the duration that has passed, from 0 to 1. It can be played
// again, and ends when it is destroyed. For objects on the stage, use Motions.
class Tween {
 public:
  Tween(ICoroutineManager& routines, float duration, std::function<void(float share)> onUpdate,
        std::function<void()> onDone = nullptr, std::function<void()> onStart = nullptr)
      : _state(new State{routines, duration, std::move(onUpdate), std::move(onDone), std::move(onStart)}) {}
  ~Tween() { ++_state->Round; }
  Tween(const Tween&) = delete;
  Tween& operator=(const Tween&) = delete;

  void Play();  // from the start
  void Stop();  // ends at once, without a last onUpdate; calls onDone

 private:
  struct State {
    ICoroutineManager& Routines;
    float Duration;
    std::function<void(float)> OnUpdate;
    std::function<void()> OnDone, OnStart;
    int Round = 0;  // changes with each Play and Stop, which ends earlier routines
  };
  static Coroutine Run(std::shared_ptr<State> state);  // callbacks may destroy the tween, but not its state

  std::shared_ptr<State> _state;
};

}  // namespace kelpo
