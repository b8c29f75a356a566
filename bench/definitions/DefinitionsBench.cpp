#include <benchmark/benchmark.h>

#include "definitions/DefinitionsProtoFormatter.h"
#include "definitions/fixtures/PlayableSet.h"

namespace kelpo {
namespace {

// Both read content/definitions, so they run in the project's folder.

// What a client does with each start's definitions. Aim: below 2 ms.
void DecodeDefinitions(benchmark::State& state) {
  const auto bytes = DefinitionsProtoFormatter::Format(PlayableSet());
  for (auto _ : state) benchmark::DoNotOptimize(DefinitionsProtoFormatter::ReadDefinitions(bytes));
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * bytes.size()));
}
BENCHMARK(DecodeDefinitions)->Unit(benchmark::kMicrosecond);

// What an enemy does many times a tick.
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
