#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "replication/fixtures/ReplicaHouse.h"

namespace {
std::size_t allocations = 0;
}

// Not inlined, or the compiler warns that `free` is called for memory from `new`.
[[gnu::noinline]] void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace kelpo::house {
namespace {

// Writing allocates no memory after the first time; otherwise the benchmark fails.
void CheckThatWritingAllocatesNothing(benchmark::State& state, const std::function<void()>& write) {
  write();
  const std::size_t before = allocations;
  write();
  if (allocations != before) {
    state.SkipWithError((std::to_string(allocations - before) + " allocations").c_str());
  }
}

void WriteAChangeOfANumber(benchmark::State& state) {
  ReplicaHouse here;
  auto& museum = here.Add<Museum>();
  museum.Guests = 5;
  const AnyNetEvent event = here.Dispatcher.Log.Since(0).back();
  CheckThatWritingAllocatesNothing(state, [&] { here.Writer.WriteChange(event); });
  for (auto _ : state) benchmark::DoNotOptimize(here.Writer.WriteChange(event));
}
BENCHMARK(WriteAChangeOfANumber);

void ReadAndApplyAChangeOfANumber(benchmark::State& state) {
  ReplicaHouse here(0);
  ReplicaHouse there(5);
  there.Container.Destroy(&there.Clock);
  auto& museum = here.Add<Museum>();
  there.ReadStates(here.Snapshot());
  std::vector<std::vector<std::uint8_t>> changes;
  for (int guests : {5, 6}) {
    museum.Guests = guests;
    const auto bytes = here.Writer.WriteChange(here.Dispatcher.Log.Since(0).back());
    changes.emplace_back(bytes.begin(), bytes.end());
  }
  std::size_t next = 0;
  for (auto _ : state) there.ApplyChange(changes[next++ % 2]);
}
BENCHMARK(ReadAndApplyAChangeOfANumber);

// As large as a full match: 150 museums, and 75 lamps with their countdowns.
void WriteAndReadAStateOf300Entities(benchmark::State& state) {
  ReplicaHouse here(0);
  ReplicaHouse there(5);
  there.Container.Destroy(&there.Clock);
  for (int i = 0; i < 75; ++i) {
    auto& museum = here.Add<Museum>();
    museum.Exit = &here.Add<Lamp>();
    museum.Guests = 1000 + i;
    museum.Warmth = 20.5f;
    here.Add<Museum>().Partner = &museum;
  }
  there.ReadStates(here.Snapshot());
  std::vector<Entity*> entities = here.Domain.All<Entity>();
  CheckThatWritingAllocatesNothing(state, [&] { here.Writer.WriteStates(entities); });
  for (auto _ : state) there.Reader.ReadStates(here.Writer.WriteStates(entities));
  state.SetLabel(std::to_string(entities.size()) + " entities, " +
                 std::to_string(here.Writer.Pack.Bytes().size()) + " bytes");
}
BENCHMARK(WriteAndReadAStateOf300Entities);

}  // namespace
}  // namespace kelpo::house
