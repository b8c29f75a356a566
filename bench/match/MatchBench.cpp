#include <benchmark/benchmark.h>

#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "reactive/fixtures/PrepareBench.h"

namespace kelpo {
namespace {

// Four players who are chased by zombies, around the obstacles of a real level.
void TickInChase(benchmark::State& state) {
  TestMatch world;
  auto& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
  const Vector2 places[] = {{-11.5f, 5.5f}, {11.5f, 5.5f}, {-11.5f, -5.5f}, {11.5f, -5.5f}};
  std::vector<Player*> players;
  for (const Vector2 place : places) {
    players.push_back(&world.Join(int(players.size()) + 1));
    players.back()->SpawnAt(place);
  }
  world.Tick();
  for (int i = 0; i < 50; ++i) match.Arena->CreateEnemy({1, 1}, 1, places[i % 4] * 0.6f);
  world.Run(1s);
  for (auto _ : state) {
    for (Player* player : players) player->Health = player->MaxHealth();
    world.Tick();
  }
}
BENCHMARK(TickInChase)->Unit(benchmark::kMicrosecond);

// A match from its creation to its end, with four players who walk to the middle of the arena and are killed
// there again and again.
void AWholeMatch(benchmark::State& state) {
  PrepareBench();
  for (auto _ : state) {
    TestMatch world;
    auto& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
    std::vector<Player*> players;
    for (int id = 1; id <= 4; ++id) players.push_back(&world.Join(id));
    match.StartMatch();
    while (!match.IsDestroyed()) {
      for (Player* player : players)
        player->Profile->Input->WalkAxisToSend = -player->ServerPosition().Normalized();
      world.Tick();
    }
  }
}
BENCHMARK(AWholeMatch)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace kelpo
