#include <benchmark/benchmark.h>

#include "foundation/Vector2Extention.h"
#include "match/enemies/Enemy.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "sessions/fixtures/OnlineMatch.h"

namespace kelpo {
namespace {

// The prediction of a client's own player in one frame. The player walks among fifty zombies and shoots.
void PredictedUpdate(benchmark::State& state) {
  OnlineMatch online;
  auto& match = online.Server.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& onServer = online.Server.Join(7);
  onServer.SpawnAt({0, 0});
  for (int i = 0; i < 50; ++i) match.Arena->CreateEnemy({1, 1}, 1, {float(i % 10) - 5, float(i / 10) - 2});
  OnlineMatch::Client& client = online.Join(7);
  online.SendState(client);
  online.Tick();

  Player& player = client.CopyOf(onServer);
  Input& input = *player.Profile->Input;
  input.IsAutoAimHeld = true;
  for (auto _ : state) {
    const int frame = ++client.World.CurrentFrameId;
    if (frame % 10 == 0) input.WalkAxis = Vector2Extention::DegreeToVector2(float(frame * 37 % 360));
    player.SharedUpdate(UpdateSide::Client);
    client.World.Dispatcher.Log.ClearAll();
  }
}
BENCHMARK(PredictedUpdate)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
