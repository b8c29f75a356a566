#include <benchmark/benchmark.h>

#include <functional>
#include <utility>

#include "machine/fixtures/TempFolder.h"
#include "server/Economy.h"
#include "server/ProfileStore.h"
#include "server/fixtures/Prepare.h"

namespace kelpo {
namespace {

// Changes the profiles of this number of players, who own all items, in one transaction.
void ChangingProfiles(benchmark::State& state) {
  PrepareServer();
  const TempFolder folder;
  std::function<void()> job;
  ProfileStore store(folder.Path() / "players.db", [&](auto work, auto done) {
    job = [=] {
      work();
      done();
    };
  });
  const std::int64_t players = state.range(0);
  for (std::int64_t i = 0; i < players; ++i) {
    const std::string name = "Number " + std::to_string(i);
    UserProfileEntry profile = Economy::NewProfile(store.NewId(), name, {});
    Economy::GiveAllItems(profile);
    store.Register(Secret(name), {{}, profile});
  }
  for (auto _ : state) {
    for (std::int64_t id = 1; id <= players; ++id)
      store.Update(id, [](UserProfileEntry& profile) { ++profile.LatestShownLevel; });
    while (job) std::exchange(job, nullptr)();
  }
  state.SetItemsProcessed(state.iterations() * players);
}
BENCHMARK(ChangingProfiles)->Arg(1)->Arg(100)->UseRealTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
