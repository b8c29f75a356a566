#include <benchmark/benchmark.h>

#include "reactive/Reactive.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"

namespace kelpo {
namespace {

class Model : public ReactiveObject {
 public:
  Reactive<int> Seconds{this, "Seconds"};
};

void SetProperty(benchmark::State& state) {
  const RxFacade rx;
  RxExtensions::Initialize(rx);
  Model model;
  int seen = 0;
  std::vector<Disposable> subscriptions;
  for (int i = 0; i < state.range(0); ++i) {
    subscriptions.push_back(When(model.Seconds).Subscribe([&seen](int seconds) { seen += seconds; }));
  }
  int seconds = 0;
  for (auto _ : state) model.Seconds = ++seconds;
  benchmark::DoNotOptimize(seen);
}

BENCHMARK(SetProperty)->ArgName("subscribers")->Arg(0)->Arg(1)->Arg(10);

}  // namespace
}  // namespace kelpo
