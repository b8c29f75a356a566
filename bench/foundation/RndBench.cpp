#include <benchmark/benchmark.h>

#include "foundation/Rnd.h"

namespace kelpo {
namespace {

void RandomDraw(benchmark::State& state) {
  Rnd rnd(1);
  for (auto _ : state) benchmark::DoNotOptimize(rnd.Value());
}
BENCHMARK(RandomDraw);

}  // namespace
}  // namespace kelpo
