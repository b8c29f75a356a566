#include <benchmark/benchmark.h>

#include "foundation/BackendLoggerProvider.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"

namespace kelpo {
namespace {

// What a player sees of a match that has gone on for a minute, without a screen to draw on. Its ticks don't
// count.
void Frame(benchmark::State& state) {
  static BackendLoggerProvider log({{.Level = LogLevel::Error}});
  static const RxFacade rx;
  LogManager::Initialize(log);
  RxExtensions::Initialize(rx);
  Stage stage;
  WatchedMatch match(stage);
  for (int i = 0; i < 60 * 60; ++i) match.RunFrame();
  for (auto _ : state) stage.RunFrame(1ms);
  state.counters["entities"] = static_cast<double>(match.Guest.World.Domain.Nodes().size());
}
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace kelpo
