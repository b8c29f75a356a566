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

// What it takes to show a match. All of it outlives the views.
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

// Shows one match after the other. A match begins when all is there that it may show: its resources, its
// sounds, and the views of which many are needed at once.
class BattleViewBase {
 public:
  explicit BattleViewBase(const BattleViewServices& services);
  BattleViewBase(const BattleViewBase&) = delete;
  BattleViewBase& operator=(const BattleViewBase&) = delete;
  virtual ~BattleViewBase() = default;  // a class that can be made calls Dispose in its own

  BattleViewState State() const { return _state; }
  void Initialize(BaseBattleRoom& room);  // for one that shows no match; starts the room's session
  void Dispose();                         // at any time

 protected:
  virtual void OnInitializing(const BaseBattleRoom&) {}
  virtual void OnDispose() {}
  virtual void OnStartCountdownSecondChangeHandler(int seconds);
  virtual void OnMatchStateChangedHandler(MatchState state);

  const BattleViewServices Services;
  CompositeDisposable Alive;                     // ends with this match
  class MatchListener* MatchListener = nullptr;  // while there is one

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
  std::optional<BattleViewResources> _loaded;  // what is to be given back
  bool _hasSounds = false;
  bool _hasCountdownStarted = false;
};

}  // namespace kelpo
