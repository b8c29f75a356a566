#include <benchmark/benchmark.h>

#include <deque>

#include "entities/ListenerContext.h"
#include "entities/MList.h"
#include "entities/World.h"
#include "foundation/TimeSpan.h"

namespace kelpo {
namespace {

class BenchClock final : public Entity, public ISingleton {
 public:
  Property<TimeSpan> Now{this, "Now", Replicated};
};

class BenchTimer final : public Entity, public ISubEntity, public IListener {
 public:
  Property<BenchClock*> Clock{this, "Clock", Replicated};
  Property<TimeSpan> Started{this, "Started", Replicated};
  Property<TimeSpan> Duration{this, "Duration", Replicated};
  Property<bool> IsStarted{this, "IsStarted", Replicated};
  int Finished = 0;

  void Rules(ListenerContext& context) override {
    context.For(this)
        .On([](const BenchTimer& timer) {
          return timer.IsStarted && timer.Clock->Now() - timer.Started() >= timer.Duration();
        })
        .OfRuleName("Rule_BenchTimer_1")
        .BindToValue([this](bool finished) { Finished += finished; });
  }
};

class BenchUnit final : public Entity {
 public:
  Property<BenchTimer*> Cooldown{this, "Cooldown", Replicated};
  Property<MList<BenchUnit*>*> Friends{this, "Friends", Replicated};
  Property<float> Health{this, "Health", Replicated};
  Property<float> Armour{this, "Armour", Replicated};
};

class BenchListener final : public Entity, public IListener {
 public:
  Property<BenchUnit*> Unit{this, "Unit"};
  float Last = 0;

  void Rules(ListenerContext& context) override {
    context.For(Unit())
        .On([](const BenchUnit& unit) { return unit.Armour; })
        .OfRuleName("Rule_BenchListener_1")
        .BindToValue([this](float armour) { Last = armour; });
  }
};

struct BenchWorld : World {
  BenchWorld() : World((Register(), 0)), Clock(Container.Create<BenchClock>()) {}

  static void Register() {
    Types().Add<BenchClock>("BenchClock");
    Types().Add<BenchTimer>("BenchTimer");
    Types().Add<BenchUnit>("BenchUnit");
    Types().Add<BenchListener>("BenchListener");
    Types().Add<MList<BenchUnit*>>("MList<BenchUnit>");
  }

  BenchClock& Clock;
};

// Runs a frame after every 500 writes, which is what a busy frame has.
void RepeatedWrites(benchmark::State& state, BenchWorld& world, Property<float>& property) {
  int writes = 0;
  for (auto _ : state) {
    property = float(++writes);
    if (writes % 500 == 0) {
      world.LoopProvider.Update();
      world.Dispatcher.Log.ClearOld();
    }
  }
}

void ReplicatedWriteThatNoRuleReads(benchmark::State& state) {
  BenchWorld world;
  RepeatedWrites(state, world, world.Container.Create<BenchUnit>().Health);
}
BENCHMARK(ReplicatedWriteThatNoRuleReads);

void ReplicatedWriteWithOneRuleAndOneSubscriber(benchmark::State& state) {
  BenchWorld world;
  auto& unit = world.Container.Create<BenchUnit>();
  world.Container.Create<BenchListener>([&](BenchListener& listener) { listener.Unit = &unit; });
  RepeatedWrites(state, world, unit.Armour);
}
BENCHMARK(ReplicatedWriteWithOneRuleAndOneSubscriber);

void ClockTickThat500TimersDependOn(benchmark::State& state) {
  BenchWorld world;
  std::deque<BenchTimer*> timers;
  const auto add = [&] {
    timers.push_back(&world.Container.Create<BenchTimer>([](BenchTimer& timer) {
      timer.Duration = 1h;
      timer.IsStarted = true;
    }));
  };
  while (timers.size() < 500) add();
  world.LoopProvider.Init(100ms);
  for (auto _ : state) {
    state.PauseTiming();
    add();
    world.Container.Destroy(timers.front());
    timers.pop_front();
    world.LoopProvider.Update();
    world.Dispatcher.Log.ClearOld();
    world.Dispatcher.CleanSubscriptions();
    state.ResumeTiming();
    world.Clock.Now = world.LoopProvider.GameNow;
  }
}
BENCHMARK(ClockTickThat500TimersDependOn)->Iterations(20000);

void CreateAndDestroyWithTwoSubEntities(benchmark::State& state) {
  auto world = std::make_unique<BenchWorld>();
  int made = 0;
  for (auto _ : state) {
    world->Container.Destroy(&world->Container.Create<BenchUnit>());
    if (++made % 100 == 0) {
      world->LoopProvider.Update();
      world->Dispatcher.Log.ClearOld();
      world->Dispatcher.CleanSubscriptions();
    }
    if (made % 100'000 == 0) {  // a world keeps the memory of everything that ever lived in it
      state.PauseTiming();
      world = std::make_unique<BenchWorld>();
      state.ResumeTiming();
    }
  }
}
BENCHMARK(CreateAndDestroyWithTwoSubEntities);

}  // namespace
}  // namespace kelpo
