#pragma once

#include "foundation/Generator.h"

namespace kelpo {

// What a routine yields: the seconds to wait. With 0 it continues in the next frame.
struct YieldData {
  float Time = 0;
  Generator<float> Enumerator;  // a series of waits; used instead of Time unless it is empty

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
// Pass arguments by value, as the routine outlives the call. If it uses `this`, start it under a tag that the
// object's destructor kills. (g++ 12 rejects a braced list within a co_yield: give the value a name first.)
using Coroutine = Generator<YieldData>;

// Runs the routine to its end at once, without waiting.
inline void Iterate(Coroutine coroutine) {
  while (coroutine.Advance()) {
  }
}

}  // namespace kelpo
