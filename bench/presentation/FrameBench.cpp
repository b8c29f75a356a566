#include <benchmark/benchmark.h>

#include <algorithm>

#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "match/level/Arena.h"
#include "match/perks/Trap.h"
#include "match/perks/Wall.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/PDBullet.h"
#include "presentation/bullets/BulletView.h"
#include "presentation/enemies/EnemyView.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PlayerView.h"
#include "presentation/things/PickupView.h"
#include "reactive/fixtures/PrepareBench.h"

namespace kelpo {
namespace {

// A frame of a match that has run for a minute, without a display. The match's own ticks aren't measured.
void Frame(benchmark::State& state) {
  PrepareBench(LogLevel::Error);
  Stage stage;
  WatchedMatch match(stage);
  for (int i = 0; i < 60 * 60; ++i) match.RunFrame();
  for (auto _ : state) stage.RunFrame(1ms);
  state.counters["entities"] = static_cast<double>(match.Client.World.Domain.Nodes().size());
}
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond)->Iterations(60);

// An empty arena with 90 traps and 10 walls, without a display.
class TrapsAndWalls final : public QuietMatch {
 public:
  TrapsAndWalls() {
    for (int i = 0; i < 100; ++i) {
      const Vector2 place(static_cast<float>(i % 10) - 5, static_cast<float>(i / 10) - 5);
      if (i % 10 == 0) {
        _match.Online.Server.Add<Wall>([&](Wall& it) {
          it.Position = place;
          it.Radius = 1;
          it.Timer->Start(100s);
        });
      } else {
        Trap::Spawn(*AllOnServer<Match>().front(), "FrostPuddle", place, nullptr, 100'000);
      }
    }
    RunFor(2s);
  }
  void RunFrame() { _stage.RunFrame(1ms); }
};

void FrameWithTrapsAndWalls(benchmark::State& state) {
  PrepareBench(LogLevel::Error);
  TrapsAndWalls arena;
  for (auto _ : state) arena.RunFrame();
}
BENCHMARK(FrameWithTrapsAndWalls)->Unit(benchmark::kMicrosecond)->Iterations(60);

// 50 walking zombies and 60 flying bullets.
class Crowd final : public QuietMatch {
 public:
  Crowd() {
    Arena& arena = *AllOnServer<Arena>().front();
    for (int i = 0; i < 50; ++i) {
      const EnemyDescriptor kinds[] = {{1, 1}, {1, 2}, {2, 1}, {2, 3}};
      arena.CreateEnemy(kinds[i % 4], 1, Vector2(static_cast<float>(i % 10), static_cast<float>(i) / 10));
    }
    RunFor(1500ms);
    Player& player = *_self->Model;
    for (int i = 0; i < 60; ++i) {
      const auto setUp = [&](PDBullet& it) {
        it.OwnerProfile = player.Profile;
        it.Weapon = player.CurrentWeapon();
      };
      _match.Client.World.Container.Create<PDBullet>(setUp).Launch(player.Position, {0, 1}, 0);
    }
  }
  void RunFrame() { _stage.RunFrame(1ms); }
  template <typename TView>
  double Count() const {
    const auto views = AllOnClient<TView>();
    return static_cast<double>(
        std::ranges::count_if(views, [](auto* it) { return it->Object().IsActive(); }));
  }
};

void CrowdedFrame(benchmark::State& state) {
  PrepareBench(LogLevel::Error);
  Crowd crowd;
  for (auto _ : state) crowd.RunFrame();
  state.counters["zombies"] = crowd.Count<EnemyView>();
  state.counters["bullets"] = crowd.Count<PDBulletView>();
}
BENCHMARK(CrowdedFrame)->Unit(benchmark::kMicrosecond)->Iterations(300);

// A hundred kelpos in the picture, on both sides of the player.
class ManyKelpos final : public QuietMatch {
 public:
  ManyKelpos() {
    const Vector2 middle = AllOnServer<Player>().front()->ServerPosition();
    for (int i = 0; i < 100; ++i) {
      const Vector2 place(static_cast<float>(i % 25 - 12) / 3, i < 50 ? -2.0f : 2.0f);
      AllOnServer<Arena>().front()->CreateKelposAt(middle + place, 1);
    }
    RunFor(1s);
  }
  void RunFrame() { _stage.RunFrame(1ms); }
  double CountVisible() const {
    return static_cast<double>(std::ranges::count_if(AllOnClient<PickupView>(), [](const PickupView* it) {
      return it->Object().Find("Body")->Get<Renderer>()->IsVisible();
    }));
  }
};

void FrameWithKelpos(benchmark::State& state) {
  PrepareBench(LogLevel::Error);
  ManyKelpos kelpos;
  for (auto _ : state) kelpos.RunFrame();
  state.counters["visible"] = kelpos.CountVisible();
}
BENCHMARK(FrameWithKelpos)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace kelpo
