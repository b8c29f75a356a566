#include <benchmark/benchmark.h>

#include <memory>

#include "foundation/Polygon.h"
#include "foundation/Rnd.h"
#include "foundation/Vector2Int.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

// An arena like that of a match: 200 obstacles with gaps between them, and 60 moving bodies.
struct Arena {
  QuibWorld World{10, 0.999f};
  std::vector<QuibBody*> Moving;
  Rnd Random{3};

  Arena() {
    World.DeltaTime = 0.1f;
    for (int i = 0; i < 200; ++i) {
      const Vector2 position = Vector2Int{i % 20 - 10, i / 20 - 5} * 4 + Random.InsideUnitBox();
      World.CreateStaticBody(position, {World.CreatePolygonBodySpace(Polygon::NewBox(1.5f).Points)});
    }
    for (int i = 0; i < 60; ++i) {
      const Vector2 position = Random.InsideUnitBox() * Vector2{80, 40};
      Moving.push_back(World.CreateDynamicBody(position, 0, {World.CreateCircleWorldSpace(position, 0.4f)}));
    }
  }

  void Steer() {
    for (QuibBody* body : Moving) {
      const Vector2 aim = Random.InsideUnitBox() * Vector2{80, 40};
      body->SetLinearVelocity((aim - body->Position()).Normalized() * 3);
    }
  }
};

void WorldStep(benchmark::State& state) {
  Arena arena;
  int step = 0;
  for (auto _ : state) {
    if (step++ % 20 == 0) arena.Steer();
    arena.World.Update();
  }
}
BENCHMARK(WorldStep)->Unit(benchmark::kMicrosecond);

// Thrown zombies, which touch everything on their way but collide only with obstacles, among 200 things that
// lie in the arena.
void ThrownBodies(benchmark::State& state) {
  Arena arena;
  for (int i = 0; i < 200; ++i) {
    const Vector2 position = arena.Random.InsideUnitBox() * Vector2{80, 40};
    arena.World.CreateDynamicBody(position, 0, {arena.World.CreateCircleWorldSpace(position, 0.4f)})
        ->NoticesDynamic = false;
  }
  for (auto _ : state) {
    for (int i = 0; i < state.range(0); ++i) {
      QuibBody& body = *arena.Moving[i];
      body.IsSensor = true;
      body.NoticesDynamic = false;
      body.SetLinearVelocity((arena.Random.InsideUnitBox() * 20 - body.Position()).Normalized() * 10);
    }
    arena.World.Update();
  }
}
BENCHMARK(ThrownBodies)->Arg(1)->Arg(20)->Unit(benchmark::kMicrosecond);

// The client's own player: a sensor that is stepped alone, a dozen times a second and again in every replay.
void PredictedUpdate(benchmark::State& state) {
  Arena arena;
  QuibBody& player = *arena.Moving.front();
  player.IsSharedBody = true;
  player.IsSensor = true;
  int step = 0;
  for (auto _ : state) {
    if (step++ % 20 == 0) arena.Steer();
    arena.World.Update(&player, state.range(0) != 0);
  }
}
BENCHMARK(PredictedUpdate)->ArgName("dynamic")->Arg(0)->Arg(1);

}  // namespace
}  // namespace kelpo
