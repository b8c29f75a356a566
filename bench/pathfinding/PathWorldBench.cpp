#include <benchmark/benchmark.h>

#include "foundation/Rnd.h"
#include "pathfinding/PathWorld.h"

namespace kelpo {
namespace {

constexpr Rect Level{0, 0, 40, 40};

// Adds obstacles all over the level, but not at its edges: the paths lead from corner to corner.
void Fill(PathWorld& world) {
  Rnd rnd(4);
  for (int i = 0; i < 150; ++i) {
    const Vector2 center = rnd.InsideRect(Level.Shrink(2));
    world.CreateObstacle(Polygon::NewBox(1).Transform(center));
  }
}

void FindPaths(benchmark::State& state, PathWorld& world) {
  std::vector<Vector2Int> path;
  for (auto _ : state) world.UpdatePath(Level.Min(), Level.Max(), path);
  state.counters["cells"] = static_cast<double>(path.size());
}

void PathAcross(benchmark::State& state) {
  PathWorld world(Level);
  Fill(world);
  FindPaths(state, world);
}
BENCHMARK(PathAcross)->Unit(benchmark::kMicrosecond);

void UnreachableGoal(benchmark::State& state) {
  PathWorld world(Level);
  Fill(world);
  world.CreateObstacle({{{38, 37}, {38, 38}, {41, 38}, {41, 37}}});
  world.CreateObstacle({{{37, 37}, {37, 41}, {38, 41}, {38, 37}}});
  FindPaths(state, world);
}
BENCHMARK(UnreachableGoal)->Unit(benchmark::kMicrosecond);

void CreateLevel(benchmark::State& state) {
  for (auto _ : state) {
    PathWorld world(Level);
    Fill(world);
  }
}
BENCHMARK(CreateLevel)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
