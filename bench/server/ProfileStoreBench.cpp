#include <benchmark/benchmark.h>

#include "engine/TempFolder.h"
#include "server/Economy.h"
#include "server/ProfileStore.h"
#include "server/fixtures/Prepare.h"

namespace kelpo {
namespace {

// Saves a profile that contains all items.
void SavingAProfile(benchmark::State& state) {
  PrepareServer();
  const TempFolder folder;
  ProfileStore store(folder.Path() / "players.db");
  UserProfileEntry profile = Economy::NewProfile(store.NewId(), "Anna", {});
  Economy::GiveAllItems(profile);
  store.Register(Secret("her device"), UserRoleCode{}, profile);
  for (auto _ : state) {
    ++profile.LatestShownLevel;
    store.Save(profile);
  }
}
BENCHMARK(SavingAProfile)->UseRealTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
