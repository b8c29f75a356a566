#include <benchmark/benchmark.h>

#include "foundation/CoroutineManagerBase.h"

namespace kelpo {
namespace {

Coroutine Repeat(float wait) {
  while (true) co_yield wait;
}

void RunFrames(benchmark::State& state, float wait) {
  CoroutineManagerBase coroutines(10'000);
  for (int i = 0; i < 10'000; ++i) coroutines.RunCoroutine(Repeat(wait));
  for (auto _ : state) coroutines.Update(0.016f);
}

void FrameOf10000Waiting(benchmark::State& state) { RunFrames(state, 1e9f); }
void FrameOf10000Stepping(benchmark::State& state) { RunFrames(state, 0); }

BENCHMARK(FrameOf10000Waiting)->Unit(benchmark::kMicrosecond);
BENCHMARK(FrameOf10000Stepping)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
