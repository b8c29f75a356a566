#include <benchmark/benchmark.h>
#include <malloc.h>

#include "physics/QuibBody.h"
#include "sessions/fixtures/OnlineGarden.h"

namespace kelpo::garden {
namespace {

// Listens to every firefly, as a player's view does.
class FireflyListener final : public Entity, public IListener {
 public:
  float Seen = 0;

  void Rules(ListenerContext& context) override {
    context.For<Firefly>()
        .On([](const Firefly& firefly) { return firefly.Position; })
        .OfRuleName("Rule_FireflyListener_1")
        .RunNewValueFrom([this](Firefly&, Vector2 position) { Seen += position.x; });
    context.For<Firefly>()
        .On([](const Firefly& firefly) { return firefly.Brightness; })
        .OfRuleName("Rule_FireflyListener_2")
        .RunNewValueFrom([this](Firefly&, float brightness) { Seen += brightness; });
  }
};

struct Swarm {
  Swarm() {
    Types().Add<FireflyListener>("Garden.FireflyListener");
    Client.World.Container.Create<FireflyListener>();
    for (int i = 0; i < 200; ++i) Release();
    Online.Tick();
  }

  void Release() {
    Pool.GetOrCreate([](Firefly&) {});
  }

  // Makes 500 changes: all fireflies move and flicker, and half of them blink.
  void FlyOn() {
    ++Step;
    const std::vector<Firefly*> fireflies = Online.Server.Domain.All<Firefly>();
    for (std::size_t i = 0; i < fireflies.size(); ++i) {
      Firefly& firefly = *fireflies[i];
      firefly.Position = {float(Step % 100) / 10, float(i) / 10};
      firefly.Brightness = float(Step % 7);
      if (i % 2 == 0) firefly.Enabled = !firefly.Enabled;
    }
  }

  OnlineGarden Online;
  OnlineGarden::Client& Client = Online.Join(5);
  ModelPool<Firefly>& Pool = Online.Server.Add<ModelPool<Firefly>>();
  int Step = 0;
};

// Measures the time from the server's first change to the client's last rule.
void ATickOf200EntitiesAnd500Changes(benchmark::State& state) {
  Swarm swarm;
  for (auto _ : state) {
    swarm.FlyOn();
    swarm.Online.Tick();
  }
}
BENCHMARK(ATickOf200EntitiesAnd500Changes)->Unit(benchmark::kMicrosecond);

// Measures how much memory both worlds gain in ten minutes, while ten fireflies die and ten others appear in
// every tick. The first half minute doesn't count.
void MemoryGrowthInTenMinutes(benchmark::State& state, void (*end)(Firefly&)) {
  const auto memory = [] { return double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; };
  for (auto _ : state) {
    Swarm swarm;
    double before = 0;
    for (int tick = 0; tick < 6000; ++tick) {
      if (tick == 300) before = memory();
      const std::vector<Firefly*> fireflies = swarm.Online.Server.Domain.All<Firefly>();
      for (std::size_t i = 0; i < 10; ++i) end(*fireflies[i]);
      for (int i = 0; i < 10; ++i) swarm.Release();
      swarm.FlyOn();
      swarm.Online.Tick();
    }
    state.counters["MB more"] = memory() - before;
  }
}
BENCHMARK_CAPTURE(MemoryGrowthInTenMinutes, Pooled, [](Firefly& firefly) { firefly.Die(); })
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MemoryGrowthInTenMinutes, Destroyed, [](Firefly& firefly) { firefly.DestroySelf(); })
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace kelpo::garden
