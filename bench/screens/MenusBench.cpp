#include <benchmark/benchmark.h>

#include "client/fixtures/HeadlessClient.h"
#include "client/fixtures/ScriptedServer.h"
#include "engine/device/Settings.h"
#include "foundation/fixtures/TestClock.h"
#include "machine/Files.h"
#include "machine/fixtures/TempFolder.h"
#include "reactive/fixtures/PrepareBench.h"
#include "resources/fixtures/GameResources.h"
#include "screens/Screens.h"
#include "screens/account/RegistrationScreen.h"
#include "screens/account/StartingMatchScreen.h"
#include "screens/arsenal/ArsenalItemScreen.h"
#include "screens/arsenal/ArsenalScreen.h"
#include "screens/chests/ChestsScreen.h"
#include "screens/chests/OpenChestScreen.h"
#include "screens/queue/MatchmakingScreen.h"
#include "screens/results/MatchResultsScreen.h"
#include "screens/schedule/LocationScheduleScreen.h"
#include "screens/shop/ShopScreens.h"
#include "screens/title/TitleScreen.h"
#include "skeletons/RigSkeletonManager.h"
#include "ui/fixtures/Gallery.h"

namespace kelpo {
namespace {

// A player in the menus, with all resources loaded, without a display.
class Menus {
 public:
  Menus() {
    AddScreens(_services);
    bool isThere = false;
    _held =
        _resources.Manager.Load({"prefabs_screens_titlescreen", "rigs_ui_chests"}, [&] { isThere = true; });
    _resources.Wait([&] { return isThere; });
    _player.Connect();
    Run(60);
  }

  void Run(int frames) {
    for (int i = 0; i < frames; ++i) {
      _clock.Pass(16ms);
      _network.Run();
      _player.Stage.RunFrame(16ms);
    }
  }

  void Enter(RoomTypeCode room) {
    RoomController& rooms = _player.Client.Rooms;
    if (rooms.Room()->Type() == room) return;
    _server.Ignore<EnterRoomRequest>();  // the queue's screen sends one each time
    rooms.RoomJoin(room);
    Run(60);
    if (room != RoomTypeCode::PVP) return;
    PlayerMatchResult result;
    result.PlayerDescriptor = PlayerDescriptor::FromInventorySlot(*_server.Profile.InventorySlot);
    result.IsCurrent = true;
    result.Place = 1;
    rooms.Room()->RequestContext<MatchContext>()->Results = std::vector(4, result);
  }

  UIManager& Screens() { return _screens; }

 private:
  TestClock _clock;
  MemoryNetwork _network;
  ScriptedServer _server{_network.MakeServer};
  HeadlessClient _player{_clock, _network.MakeClient};
  TempFolder _folder;
  FileSettings _settings{_folder.Path() / "settings.json"};
  GalleryTexts _texts{false};
  GameResources _resources{_player.Stage};
  const std::shared_ptr<Bundle> _program = _resources.Library.Open(ReadBytes(PROGRAM_BUNDLE), "program");
  RigSkeletonManager _skeletons{_resources.Manager, _player.Stage.Routines()};
  UIManager _screens{_player.Stage.AddScene("Screens"), _resources.Library};
  const ScreenServices _services{_player.Stage.Routines(),
                                 _player.Stage.The<GameEventBus>(),
                                 _screens,
                                 _texts,
                                 _resources.Manager,
                                 _skeletons,
                                 _player.Client.Rooms,
                                 _player.Client.Ping,
                                 _settings,
                                 _player.Machine};
  Disposable _held;
};

// How long it takes to open a screen that was open before. Drawing it isn't included.
template <typename TViewModel, RoomTypeCode room = RoomTypeCode::Meta>
void Show(benchmark::State& state) {
  PrepareBench();
  Menus menus;
  menus.Enter(room);
  if (menus.Screens().ShowView<TViewModel>() == nullptr) state.SkipWithError("The screen can't be shown.");
  menus.Run(60);
  for (auto _ : state) {
    state.PauseTiming();
    menus.Screens().CloseAll();
    menus.Run(1);
    state.ResumeTiming();
    menus.Screens().ShowView<TViewModel>();
  }
}
BENCHMARK(Show<TitleScreenViewModel>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<LocationScheduleViewModel>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<ArsenalViewModel>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<ChestsViewModel>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<OpenChestViewModel>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<ShopViewModel>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<RegistrationViewModel>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<MatchmakingViewModel, RoomTypeCode::MatchMaking>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<StartingMatchViewModel>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Show<MatchResultsViewModel, RoomTypeCode::PVP>)->Unit(benchmark::kMicrosecond);

void ShowItem(benchmark::State& state) {
  PrepareBench();
  Menus menus;
  const auto item = menus.Screens().ShowView<ArsenalViewModel>()->Sections[0]->Items[0];
  menus.Run(60);
  for (auto _ : state) {
    menus.Screens().ShowView<ArsenalItemScreenViewModel>()->Item = item;
    state.PauseTiming();
    menus.Screens().PopView();
    menus.Run(1);
    state.ResumeTiming();
  }
}
BENCHMARK(ShowItem)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
