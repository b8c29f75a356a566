#include <benchmark/benchmark.h>

#include "definitions/DefinitionsProtoFormatter.h"
#include "definitions/fixtures/PlayableSet.h"

namespace kelpo {
namespace {

// Run these benchmarks in the project's folder: they read content/definitions.

// A client does this at every start. Goal: below 2 ms.
void DecodeDefinitions(benchmark::State& state) {
  const auto bytes = DefinitionsProtoFormatter::Format(PlayableSet());
  for (auto _ : state) benchmark::DoNotOptimize(DefinitionsProtoFormatter::ReadDefinitions(bytes));
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * bytes.size()));
}
BENCHMARK(DecodeDefinitions)->Unit(benchmark::kMicrosecond);

// Every enemy does this many times per tick.
void LookUpAnEnemysView(benchmark::State& state) {
  UsePlayableSet();
  for (auto _ : state) {
    const EnemySettings& settings = BaseDataFacade::Instance().EnemySettingsDefs[3];
    benchmark::DoNotOptimize(settings.GetEnemySubType(2, 3).EnemyViewDef().ColliderRadius);
  }
}
BENCHMARK(LookUpAnEnemysView);

}  // namespace
}  // namespace kelpo
