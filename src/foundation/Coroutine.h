#pragma once

#include "foundation/Generator.h"

namespace kelpo {

// What a routine yields: how long it wants to wait, in seconds; 0 goes on in the next frame.
struct YieldData {
  float Time = 0;
  Generator<float> Enumerator;  // if there is one: its waits, one after the other, until it ends

  YieldData() = default;
  YieldData(float seconds) : Time(seconds) {}                          // NOLINT: a routine yields a number
  YieldData(Generator<float> waits) : Enumerator(std::move(waits)) {}  // NOLINT
};

// Work that goes on over many frames, run by an ICoroutineManager:
//
//     Coroutine Blink(std::shared_ptr<Lamp> lamp) {
//       while (lamp->HasPower()) {
//         lamp->Toggle();
//         co_yield 0.5f;
//       }
//     }
//
//     coroutines.RunCoroutine(Blink(lamp), tag);
//     coroutines.RunCoroutine([this]() -> Coroutine { ... }, tag);  // the lambda itself, not called
//
// It takes what it needs by value. One that uses `this` runs under a tag that the object's
// destructor kills. (g++ 12 takes no braced list within a co_yield: give the value a name first.)
using Coroutine = Generator<YieldData>;

// Runs all of it at once, without any of its waits.
inline void Iterate(Coroutine coroutine) {
  while (coroutine.Advance()) {
  }
}

}  // namespace kelpo
