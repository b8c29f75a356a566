#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/skeleton/AnimationState.h"
#include "engine/skeleton/SkeletonReader.h"

namespace kelpo {
namespace {

// A body of 24 bones with a slot on each. All bones but the first are animated.
std::shared_ptr<SkeletonData> MakeWalker() {
  std::string bones = R"({"name": "bone0"})";
  std::string slots = R"({"name": "slot0", "bone": "bone0"})";
  std::string curves;
  for (int i = 1; i < 24; ++i) {
    bones += fmt::format(R"(, {{"name": "bone{}", "parent": "bone{}", "at": [5, 10]}})", i, i / 2);
    slots += fmt::format(R"(, {{"name": "slot{0}", "bone": "bone{0}"}})", i);
    curves += fmt::format(
        R"({}"bone{}": {{"angle": [[0, 0, "smooth"], [0.2, 20], [0.5, -10], [0.8, 0]], "at": [[0, 0, 0], [0.4, 0, 3], [0.8, 0, 0]]}})",
        i > 1 ? ", " : "", i);
  }
  const std::string file = fmt::format(
      R"({{"mix": 0.2, "bones": [{}], "slots": [{}], "animations": {{"walk": {{"bones": {{{}}}}}, "hit": {{"bones": {{"bone3": {{"angle": [[0, 0], [1, 90]]}}}}}}}}}})",
      bones, slots, curves);
  auto data = std::make_shared<SkeletonData>();
  ReadSkeleton(file, "walker", {}, 1, *data);
  return data;
}

void SixtySkeletons(benchmark::State& state) {
  const auto data = MakeWalker();
  std::vector<std::pair<Skeleton, AnimationState>> walkers;
  for (int i = 0; i < 60; ++i) {
    auto& [skeleton, animation] = walkers.emplace_back(Skeleton(data), AnimationState(data));
    animation.Set(0, "walk", true);
    animation.Set(1, "hit", true);
    animation.Update(static_cast<float>(i) * 0.05f);
  }
  for (auto _ : state) {
    for (auto& [skeleton, animation] : walkers) {
      animation.Update(0.016f);
      animation.Apply(skeleton);
    }
  }
}
BENCHMARK(SixtySkeletons)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
