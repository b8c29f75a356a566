#include <benchmark/benchmark.h>

#include "foundation/TypeRegistry.h"

namespace kelpo {
namespace {

struct IListener {
  virtual ~IListener() = default;
};
struct ISteppable {
  virtual ~ISteppable() = default;
};
struct Node : Object {};
struct Actor : Node, IListener {};
struct Player : Actor, ISteppable {};

void Register() {
  Types().AddInterface<IListener>("Bench.IListener");
  Types().AddInterface<ISteppable>("Bench.ISteppable");
  Types().Add<Node>("Bench.Node");
  Types().Add<Actor>("Bench.Actor").Base<Node>().Implements<IListener>();
  Types().Add<Player>("Bench.Player").Base<Actor>().Implements<ISteppable>();
}

void CastToInterface(benchmark::State& state) {
  Register();
  Player player;
  const TypeDescriptor* type = &TypeOf<Player>();
  benchmark::DoNotOptimize(type);
  for (auto _ : state) benchmark::DoNotOptimize(type->As<ISteppable>(&player));
}
BENCHMARK(CastToInterface);

void IsDerivedFrom(benchmark::State& state) {
  Register();
  const TypeDescriptor* type = &TypeOf<Player>();
  benchmark::DoNotOptimize(type);
  for (auto _ : state) benchmark::DoNotOptimize(type->IsDerivedFrom(TypeOf<ISteppable>()));
}
BENCHMARK(IsDerivedFrom);

void FindByTypeIndex(benchmark::State& state) {
  Register();
  for (auto _ : state) benchmark::DoNotOptimize(Types().Find(typeid(Player)));
}
BENCHMARK(FindByTypeIndex);

}  // namespace
}  // namespace kelpo
