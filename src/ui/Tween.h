#pragma once

#include <functional>
#include <memory>

#include "foundation/ICoroutineManager.h"

namespace kelpo {

// Tells in every frame which share of a while has passed, from 0 to 1. It can be played again, and ends with
// its owner. What belongs to objects on the stage moves by `Motions`.
class Tween {
 public:
  Tween(ICoroutineManager& routines, float duration, std::function<void(float share)> onUpdate,
        std::function<void()> onDone = nullptr, std::function<void()> onStart = nullptr)
      : _state(new State{routines, duration, std::move(onUpdate), std::move(onDone), std::move(onStart)}) {}
  ~Tween() { ++_state->Round; }
  Tween(const Tween&) = delete;
  Tween& operator=(const Tween&) = delete;

  void Play();  // from the start
  void Stop();  // where it is; that is done, too

 private:
  struct State {
    ICoroutineManager& Routines;
    float Duration;
    std::function<void(float)> OnUpdate;
    std::function<void()> OnDone, OnStart;
    int Round = 0;  // an earlier one is over
  };
  static Coroutine Run(std::shared_ptr<State> state);  // any call may destroy the tween

  std::shared_ptr<State> _state;
};

}  // namespace kelpo
