#include <benchmark/benchmark.h>

#include "foundation/Rnd.h"

namespace kelpo {
namespace {

void BM_RandomDraw(benchmark::State& state) {
  Rnd rnd(1);
  for (auto _ : state) benchmark::DoNotOptimize(rnd.Value());
}
BENCHMARK(BM_RandomDraw);

}  // namespace
}  // namespace kelpo
