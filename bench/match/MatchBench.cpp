#include <benchmark/benchmark.h>

#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/players/Player.h"

namespace kelpo {
namespace {

// Four players and the zombies that are after them, around the obstacles of a real level.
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
  int chasing = 0;
  for (auto _ : state) {
    for (Player* player : players) player->Health = player->MaxHealth();
    world.Tick();
  }
  for (Enemy* enemy : world.Domain.All<Enemy>()) chasing += enemy->TargetPlayer != nullptr;
  state.counters["chasing"] = chasing;
}
BENCHMARK(TickInChase)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
