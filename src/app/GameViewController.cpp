#include "app/GameViewController.h"

#include "client/login/GameController.h"
#include "screens/account/RegistrationScreen.h"
#include "screens/title/TitleScreen.h"
#include "ui/UIManager.h"
#include "ui/widgets/Preloader.h"

namespace kelpo {

GameViewController::GameViewController(GameController& client, UIManager& screens, Preloader& preloader)
    : _client(client), _screens(screens), _preloader(preloader) {
  _client.StateMachine.OnStateChanged.Subscribe([this](GameState state) { OnStateChanged(state); })
      .AddTo(_subscriptions);
  _client.Rooms.OnRoomReady.Subscribe([this](RoomTypeCode room) { OnRoomReady(room); }).AddTo(_subscriptions);
}

void GameViewController::OnRoomReady(RoomTypeCode room) {
  switch (room) {
    case RoomTypeCode::Registration:
      _screens.ShowView<RegistrationViewModel>();
      return _preloader.Disable();
    case RoomTypeCode::Meta:
      _screens.ShowView<TitleScreenViewModel>();
      return _preloader.Disable();
    default:
      return;
  }
}

void GameViewController::OnStateChanged(GameState state) {
  if (state == GameState::RoomEntered) _preloader.Disable();
  if (state != GameState::RoomExited) return;
  _preloader.Enable();
  _screens.CloseAll();
}

}  // namespace kelpo
