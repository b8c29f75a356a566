#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

#include "engine/picture/Device.h"
#include "engine/picture/DrawList.h"

namespace kelpo {
namespace {

// Draws one more texture in each frame, as when new things appear in a match. Also reports the longest frame,
// which players notice most.
void NewTextures(benchmark::State& state) {
  Device device("bench", 640, 360, true);
  std::vector<std::unique_ptr<Texture>> textures;
  DrawList list;
  double longest = 0;
  for (auto _ : state) {
    state.PauseTiming();
    textures.push_back(std::make_unique<Texture>(Image(500, 500, {60, 90, 70, 255})));
    state.ResumeTiming();

    const auto start = std::chrono::steady_clock::now();
    list.Begin(device.Textures(), 1);
    for (const auto& texture : textures) {
      list.AddQuad(*texture, {{{0, 0, 0, 0.06f}, {30, 0, 0.06f, 0.06f}, {30, 30, 0.06f, 0}, {0, 30, 0, 0}}});
    }
    device.Draw(list, {.Area = {0, 0, 640, 360}});
    device.Show();
    const std::chrono::duration<double, std::milli> frame = std::chrono::steady_clock::now() - start;
    longest = std::max(longest, frame.count());
  }
  state.counters["longest_ms"] = longest;
}
BENCHMARK(NewTextures)->Iterations(200)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace kelpo
