#include "app/GameViewController.h"

#include "client/login/GameController.h"
#include "client/rooms/PVPRoom.h"
#include "client/rooms/TutorialRoom.h"
#include "foundation/LogManager.h"
#include "screens/account/RegistrationScreen.h"
#include "screens/queue/MatchmakingScreen.h"
#include "screens/title/TitleScreen.h"
#include "ui/UIManager.h"
#include "ui/widgets/Preloader.h"

namespace kelpo {

GameViewController::GameViewController(GameController& client, const BattleViewServices& services)
    : _client(client),
      _stage(services.Stage),
      _screens(services.Screens),
      _preloader(services.Preloader),
      _pvp(services, client.Ping),
      _tutorial(services) {
  _client.StateMachine.OnStateChanged.Subscribe([this](GameState state) { OnStateChanged(state); })
      .AddTo(_subscriptions);
  _client.Rooms.OnRoomReady.Subscribe([this](RoomTypeCode room) { OnRoomReady(room); }).AddTo(_subscriptions);
}

// Disconnects if the screen can't be shown, as the player couldn't leave the room without it.
template <typename TViewModel>
bool GameViewController::Show() {
  const bool isShown = _screens.ShowView<TViewModel>() != nullptr;
  if (!isShown) _client.Rooms.RoomFail();
  return isShown;
}

// The same for a match: the definitions may lack its level.
template <typename TRoom>
void GameViewController::ShowMatch(BattleViewBase& view) {
  try {
    view.Initialize(_client.Rooms.Room()->As<TRoom>());
  } catch (const std::exception& error) {
    Error(LogOf<GameViewController>(), "Unable to show the match", error);
    _client.Rooms.RoomFail();
  }
}

void GameViewController::OnRoomReady(RoomTypeCode room) {
  _stage.RunsExtraFrames = false;
  DisposeMatches();
  if (_client.Rooms.Room() == nullptr) return;  // an earlier subscriber has left it
  _stage.ShowsMenu = room != RoomTypeCode::PVP && room != RoomTypeCode::Tutorial;
  switch (room) {
    case RoomTypeCode::Registration:
      if (Show<RegistrationViewModel>()) _preloader.Disable();
      return;
    case RoomTypeCode::Meta:
      if (Show<TitleScreenViewModel>()) _preloader.Disable();
      return;
    case RoomTypeCode::MatchMaking:
      Show<MatchmakingViewModel>();  // still empty: the loading screen stays until the player has entered it
      return;
    case RoomTypeCode::PVP:
      return ShowMatch<PVPRoom>(_pvp);
    case RoomTypeCode::Tutorial:
      return ShowMatch<TutorialRoom>(_tutorial);
    default:
      return;
  }
}

void GameViewController::OnStateChanged(GameState state) {
  _stage.RunsExtraFrames = state == GameState::RoomJoined;  // each of the room's contexts takes a frame
  if (state == GameState::RoomEntered) _preloader.Disable();
  if (state == GameState::Disconnected) _stage.ShowsMenu = true;  // there is only a message box
  if (state != GameState::RoomExited) return;
  _preloader.Enable();
  _screens.CloseAll();
  DisposeMatches();
}

bool GameViewController::IsLoading() const {
  return _pvp.State() == BattleViewState::Initializing || _tutorial.State() == BattleViewState::Initializing;
}

void GameViewController::DisposeMatches() {
  _pvp.Dispose();
  _tutorial.Dispose();
}

}  // namespace kelpo
