#include <benchmark/benchmark.h>

#include "foundation/BackendLoggerProvider.h"

namespace kelpo {
namespace {

struct Player {};

void WriteLine(benchmark::State& state) {
  BackendLoggerProvider provider({{"/dev/null"}});
  ILogger& logger = provider.GetLogger(TypeOf<Player>());
  for (auto _ : state) Info(logger, "Nobody answers.");
}
BENCHMARK(WriteLine);

void SkipLine(benchmark::State& state) {
  BackendLoggerProvider provider({{"/dev/null", LogLevel::Warning}});
  ILogger& logger = provider.GetLogger(TypeOf<Player>());
  for (auto _ : state) Info(logger, [] { return "Nobody answers " + std::to_string(7); });
}
BENCHMARK(SkipLine);

}  // namespace
}  // namespace kelpo
