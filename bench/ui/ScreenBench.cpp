#include <benchmark/benchmark.h>

#include "engine/stage/Transform.h"
#include "reactive/fixtures/PrepareBench.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"
#include "ui/fixtures/ClubScreen.h"
#include "ui/fixtures/Gallery.h"

namespace kelpo {
namespace {

struct Club {
  Club() : Pictures(TheStage) {
    Pictures.Screens.Add<ClubViewModel>({"prefabs_screens_clubscreen"}, [this] {
      return std::make_shared<ClubViewModel>(std::make_shared<ClubModel>(), Pictures.Screens, Pictures.Texts);
    });
    Show();
    Pictures.Run();
  }
  void Show() {
    Model = Pictures.Screens.ShowView<ClubViewModel>();
    Populate(*Model);
  }
  int CountObjects() const {
    return static_cast<int>(TheStage.ActiveScene().Root().AllBelow<Transform>().size());
  }

  Stage TheStage;
  Gallery Pictures;
  std::shared_ptr<ClubModel> Model;
};

void ShowScreen(benchmark::State& state) {
  PrepareBench();
  Club club;
  state.counters["objects"] = club.CountObjects();
  for (auto _ : state) {
    state.PauseTiming();
    club.Pictures.Screens.PopView();
    club.TheStage.RunFrame(16ms);
    state.ResumeTiming();
    club.Show();
  }
}
BENCHMARK(ShowScreen)->Unit(benchmark::kMicrosecond);

// Changes a value on which two computed values and a widget's field depend.
void ChangeBoundValue(benchmark::State& state) {
  PrepareBench();
  Club club;
  for (auto _ : state) club.Model->News = club.Model->News + 1;
}
BENCHMARK(ChangeBoundValue);

void PublishGameEvent(benchmark::State& state) {
  PrepareBench();
  RegisterGameViewEvents();
  Stage stage;
  auto& events = stage.The<GameEventBus>();
  int heard = 0;
  const auto hearing =
      events.Subscribe<GameViewEventPlayerDamaged>([&](const GameViewEventPlayerDamaged&) { ++heard; });
  for (auto _ : state) {
    events.Publish(GameViewEventPlayerDamaged({Vector3{1, 2, 3}}));
    if (heard % 100 == 0) stage.RunFrame(16ms);  // the bus keeps all events until the next frame
  }
}
BENCHMARK(PublishGameEvent);

}  // namespace
}  // namespace kelpo
