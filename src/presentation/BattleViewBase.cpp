#include "presentation/BattleViewBase.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/rooms/RoomController.h"
#include "engine/picture/UploadPictures.h"
#include "foundation/LogManager.h"
#include "foundation/Mathf.h"
#include "protocol/Form.h"
#include "skeletons/RigSkeletonManager.h"
#include "ui/UIManager.h"
#include "ui/events/GameViewEvents.h"
#include "ui/widgets/Preloader.h"

namespace kelpo {
namespace {

constexpr float ResourcesShare = 0.2f;  // of the progress; the rest is for creating views

ILogger& Log() { return LogOf<BattleViewBase>(); }

}  // namespace

BattleViewBase::BattleViewBase(const BattleViewServices& services)
    : Services(services), _coroutineTag(services.Stage.Routines().NewCoroutineTag()) {}

void BattleViewBase::Initialize(BaseBattleRoom& room) {
  if (_state != BattleViewState::Disposed)
    throw std::logic_error("Trying to initialize pvp room while state is: " + NameOf(_state));
  _state = BattleViewState::Initializing;
  _core = room.SharedCore;
  _room = room.RoomIdentity;

  Container& world = _core->Container;
  _views.emplace(*_core, Services.Stage, Services.Assets);
  world.AddResolver<RoomIdentity>([this](const Entity*) { return &_room; });
  world.AddResolver<RigSkeletonManager>([this](const Entity*) { return &Services.Skeletons; });
  world.AddResolver<UIManager>([this](const Entity*) { return &Services.Screens; });
  _gameView = &world.Create<GameView>();
  OnInitializing(room);
  LoadResources();
}

void BattleViewBase::LoadResources() {
  const BattleViewResources needed(_room);
  const auto notifier = Services.Resources.GetNotifier(Alive);
  notifier->OnProgressChange([this](float part) { Services.Preloader.SetProgress(part * ResourcesShare); })
      .OnFail([this] { Fail("resources"); })
      .OnSuccess([this, needed] {
        Info(Log(), "PVP resources are loaded");
        _loaded = needed;
        Services.Skeletons.LockResources(needed.Rigs);
        LoadSounds();
      });
  Services.Resources.PreloadAsync(needed.All(), notifier);
}

void BattleViewBase::LoadSounds() {
  const auto notifier = Services.Resources.GetNotifier(Alive);
  notifier->OnFail([this] { Fail("sounds"); }).OnSuccess([this] {
    Info(Log(), "PVP sounds are loaded");
    _hasSounds = true;
    WarmUp();
  });
  Services.Sounds.Loader.LoadSounds(_loaded->Sounds, notifier);
}

void BattleViewBase::Fail(const char* what) {
  Error(Log(), fmt::format("Unable to load {} for room: {}", what, _room.ToText()));
  Services.Rooms.RoomFail();
}

void BattleViewBase::WarmUp() {
  Events().Publish<GameViewEventMatchResourcesAreLoaded>();
  Services.Stage.RunsExtraFrames = true;
  Services.Stage.Routines().RunCoroutine(WarmUpAll(), _coroutineTag);
}

// Brings the pictures to the graphics card, then creates the pooled views.
Coroutine BattleViewBase::WarmUpAll() {
  co_yield UploadPictures(Services.Assets, _loaded->Scene);
  const auto show = [this](float part) {
    Services.Preloader.SetProgress(Mathf::Lerp(ResourcesShare, 1, part));
  };
  Services.Stage.Routines().RunCoroutine(
      _gameView->GameObjectManager->WarmUpPools([this] { Complete(); }, show), _coroutineTag);
}

void BattleViewBase::Complete() {
  Services.Stage.RunsExtraFrames = false;
  if (_state != BattleViewState::Initializing) return;
  Warn(Log(), "Warm up is done!");
  _state = BattleViewState::Initialized;
  Listen();
  auto* room = dynamic_cast<BaseBattleRoom*>(Services.Rooms.Room());
  if (room != nullptr && room->SharedCore == _core) room->StartSession();
  Events().Publish<GameViewEventMatchResourcesAreWarmedUp>();
}

// The handlers are also called with the current values.
void BattleViewBase::Listen() {
  _isMenuMusicStopped = false;
  _core->Container.Create<class MatchListener>([this](class MatchListener& it) {
    MatchListener = &it;
    it.OnStartCountdownSecondChanged
        .Subscribe([this](int seconds) { OnStartCountdownSecondChangeHandler(seconds); })
        .AddTo(Alive);
    it.OnMatchStateChanged.Subscribe([this](MatchState state) { OnMatchStateChangedHandler(state); })
        .AddTo(Alive);
  });
}

// The first call comes as soon as the match is loaded, and ends the music of the menu.
void BattleViewBase::OnStartCountdownSecondChangeHandler(int) {
  if (!std::exchange(_isMenuMusicStopped, true)) Services.Sounds.Mapper.StopBackgroundMusic(false);
}

void BattleViewBase::OnMatchStateChangedHandler(MatchState state) {
  if (state == MatchState::InProgress) Events().Publish(GameViewEventBattleMusic({std::to_string(_room.Id)}));
}

// Ends the views and sounds before their resources are unloaded.
void BattleViewBase::Dispose() {
  if (_state == BattleViewState::Disposed || _state == BattleViewState::Disposing) return;
  _state = BattleViewState::Disposing;
  OnDispose();
  MatchListener = nullptr;
  Alive.Clear();
  Services.Stage.Routines().KillCoroutines(_coroutineTag);
  Services.Stage.RunsExtraFrames = false;
  if (_loaded) Events().Publish<GameViewEventMusicInMeta>();
  _views.reset();
  _core = nullptr;
  if (std::exchange(_hasSounds, false)) Services.Sounds.Loader.UnloadSounds(_loaded->Sounds);
  if (_loaded) {
    Services.Skeletons.UnlockResources(_loaded->Rigs);
    Services.Resources.Unload(_loaded->All());
    _loaded.reset();
  }
  _state = BattleViewState::Disposed;
  Info(Log(), "PVPView Disposed");
}

}  // namespace kelpo
