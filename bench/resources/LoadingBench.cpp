#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/assets/EngineAssets.h"
#include "foundation/CoroutineManagerBase.h"
#include "machine/Files.h"
#include "machine/fixtures/TempFolder.h"
#include "reactive/fixtures/PrepareBench.h"
#include "resources/ResourceManager.h"
#include "resources/fixtures/ResourceHost.h"

namespace kelpo {
namespace {

// Loads all pictures, skeletons and sounds of the game, over HTTP or, the second time, from the disk. Also
// reports the longest frame, as the loading screen must keep moving.
void LoadEverything(benchmark::State& state) {
  PrepareBench();
  const TempFolder folder;
  ResourceHost host(RESOURCES);
  const Machine machine("bench", folder.Path());
  const DownloadCache cache(folder.Path() / "bundles");
  std::vector<std::string> ids;
  for (const LogicalFile& file : CatalogueFiles::Read(ReadBytes(RESOURCES "/master/data.zip")).LogicalFiles) {
    if (!file.AssetName.ends_with(".template.json")) ids.push_back(file.ResourceId);
  }

  double longest = 0;
  for (auto _ : state) {
    if (state.range(0) == 0) cache.Clear();
    AssetLibrary library(EngineAssetTypes());
    HttpClient http;
    CoroutineManagerBase routines;
    ResourceManager resources({.BaseUrl = host.Url()}, library, http, machine, routines);
    CompositeDisposable owner;
    bool isOver = false;
    const auto all = resources.GetNotifier(owner);
    all->OnDisposed([&] { isOver = true; });
    const auto initialized = resources.GetNotifier(owner);
    initialized->OnSuccess([&] { resources.PreloadAsync(ids, all); });
    resources.Initialize("master", initialized);
    while (!isOver) {
      const auto start = std::chrono::steady_clock::now();
      routines.Update(0.016f);
      const std::chrono::duration<double, std::milli> frame = std::chrono::steady_clock::now() - start;
      longest = std::max(longest, frame.count());
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  state.counters["longest_ms"] = longest;
}
BENCHMARK(LoadEverything)->ArgName("again")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace kelpo
