#pragma once

#include <memory>
#include <optional>

#include "client/rooms/BaseBattleRoom.h"
#include "foundation/Enumeration.h"
#include "presentation/BattleViewResources.h"
#include "presentation/GameView.h"
#include "presentation/MatchListener.h"
#include "presentation/ViewManager.h"
#include "sounds/SoundManager.h"

namespace kelpo {

class Preloader;
class RoomController;
class UIManager;

// What is needed to show a match. All of it must outlive the views.
struct BattleViewServices {
  class Stage& Stage;
  IAssetSource& Assets;
  ResourceManager& Resources;
  RigSkeletonManager& Skeletons;
  SoundManager& Sounds;
  UIManager& Screens;
  RoomController& Rooms;
  class Preloader& Preloader;
};

ENUMERATION(BattleViewState, "Game.Client.Battle", Disposed, Initializing, Initialized, Disposing)

// Shows matches, one at a time. Before a match starts, its resources and sounds are loaded, and the views
// that are needed in large numbers are created.
class BattleViewBase {
 public:
  explicit BattleViewBase(const BattleViewServices& services);
  BattleViewBase(const BattleViewBase&) = delete;
  BattleViewBase& operator=(const BattleViewBase&) = delete;
  virtual ~BattleViewBase() = default;  // derived classes call Dispose in their own destructors

  BattleViewState State() const { return _state; }
  // Begins to show the match of a room, and starts the room's session once all is loaded. Throws if a match
  // is shown already.
  void Initialize(BaseBattleRoom& room);
  void Dispose();  // at any time

 protected:
  virtual void OnInitializing(const BaseBattleRoom&) {}
  virtual void OnDispose() {}
  virtual void OnStartCountdownSecondChangeHandler(int seconds);
  virtual void OnMatchStateChangedHandler(MatchState state);

  const BattleViewServices Services;
  CompositeDisposable Alive;                     // subscriptions and other things that end with this match
  class MatchListener* MatchListener = nullptr;  // null: no match has begun

 private:
  void LoadResources();
  void LoadSounds();
  void Fail(const char* what);
  void WarmUp();
  Coroutine WarmUpAll();
  void Complete();
  void Listen();
  GameEventBus& Events() const { return Services.Stage.The<GameEventBus>(); }

  const std::uint64_t _coroutineTag;
  BattleViewState _state = BattleViewState::Disposed;
  RoomIdentity _room;
  std::shared_ptr<AntiCore> _core;
  std::optional<ViewManager> _views;
  GameView* _gameView = nullptr;
  std::optional<BattleViewResources> _loaded;  // to be unloaded by Dispose
  bool _hasSounds = false;
  bool _isMenuMusicStopped = false;
};

}  // namespace kelpo
