#include <benchmark/benchmark.h>

#include "machine/Files.h"
#include "reactive/fixtures/PrepareBench.h"
#include "resources/fixtures/GameResources.h"
#include "screens/fixtures/OfflineScreens.h"
#include "screens/hud/MainHUD.h"
#include "skeletons/RigSkeletonManager.h"

namespace kelpo {
namespace {

void Prepare() {
  PrepareBench();
  RegisterScreenComponents();
}

// The HUD of a match with four players, without a display.
struct Display {
  Display() {
    bool isThere = false;
    _held = Resources.Manager.Load({"atlases_mainhud", "atlases_avatars", "atlases_icons_menu",
                                    "textures_scenes_1_base_minimap", "prefabs_screens_mainhud"},
                                   [&] { isThere = true; });
    Resources.Wait([&] { return isThere; });
    for (int i = 0; i < 4; ++i) {
      Hud->Players.AddNew([](MainHUDPlayerModel& it) { it.Name = "Player", it.SkinName = "Kid"; },
                          Hud->Players);
    }
    for (std::size_t i = 0; i < 2; ++i) {
      Hud->Weapons[i]->IconName = "StandardWeapon/Pistol";
      Hud->Perks[i]->IconName = "Perks/Wall";
    }
    Open();
  }
  void Open() { Screens.Manager.ShowView<MainHUDViewModel>()->Hud = Hud; }

  // What changes in a tick while a perk cools down.
  void Tick(int number) {
    Hud->MatchTime = 180 - number / 10 % 180;
    Hud->Players[number % 4]->Scores = number;
    for (const auto& perk : Hud->Perks) perk->CooldownProgress = float(number % 100) / 100;
    Hud->MoveAxis = {float(number % 2), 0};
  }

  Stage TheStage;
  GameResources Resources{TheStage};
  const std::shared_ptr<Bundle> Program = Resources.Library.Open(ReadBytes(PROGRAM_BUNDLE), "program");
  RigSkeletonManager Skeletons{Resources.Manager, TheStage.Routines()};
  OfflineScreens Screens{TheStage, Resources.Library, Resources.Manager, Skeletons};
  const std::shared_ptr<MatchHud> Hud = std::make_shared<MatchHud>(RoomIdentity{1, RoomTypeCode::PVP});

 private:
  Disposable _held;
};

void OpenHud(benchmark::State& state) {
  Prepare();
  Display display;
  for (auto _ : state) {
    state.PauseTiming();
    display.Screens.Manager.PopView();
    display.TheStage.RunFrame(16ms);
    state.ResumeTiming();
    display.Open();
  }
}
BENCHMARK(OpenHud)->Unit(benchmark::kMicrosecond);

void HudFrame(benchmark::State& state) {
  Prepare();
  Display display;
  for (auto _ : state) display.TheStage.RunFrame(16ms);
}
BENCHMARK(HudFrame)->Unit(benchmark::kMicrosecond);

void HudTick(benchmark::State& state) {
  Prepare();
  Display display;
  int number = 0;
  for (auto _ : state) display.Tick(++number);
}
BENCHMARK(HudTick)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
