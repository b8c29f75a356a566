#include "client/login/GameStateMachine.h"

#include <fmt/format.h>

#include "client/login/GameController.h"
#include "definitions/Configuration.h"
#include "foundation/LogManager.h"
#include "protocol/Form.h"

namespace kelpo {

GameStateMachine::GameStateMachine(GameController& client)
    : _client(client),
      _serverWatch(client),
      _authFailed(_client.Auth.AuthFailed.Subscribe(
          [this](const std::string&) { SetDisconnectState(DisconnectCodes::AUTH_ERROR); })) {
  _client.Link.OnConnect = [this] { SetState(GameState::Connected); };
  _client.Link.OnError = [this] { SetState(GameState::ConnectionFailed); };
  _client.Link.OnDisconnect = [this] { HandleDisconnect(); };
}

void GameStateMachine::SetState(GameState state) {
  if (state == _state) return;
  if (_state == GameState::Connected) _client.Api.RemoveAllHandlers(this);
  Info(LogOf<GameStateMachine>(), fmt::format("SM: {} => {}", NameOf(_state), NameOf(state)));
  _state = state;
  Enter(state);
  OnStateChanged.OnNext(_state);
}

void GameStateMachine::SetDisconnectState(DisconnectCodes code) {
  SetState(GameState::Disconnected);
  Warn(LogOf<GameStateMachine>(), "SetDisconnectState: " + NameOf(code));
  FatalConnectionError.OnNext(code);
}

void GameStateMachine::Enter(GameState state) {
  switch (state) {
    case GameState::Disconnected:
      _serverWatch.Stop();
      return _client.Link.DisconnectFromServer();
    case GameState::ConnectionFailed:
      return SetDisconnectState(DisconnectCodes::SERVER_NOT_FOUND);
    case GameState::WaitForConnect:
      return Connect();
    case GameState::Connected:
      return Authenticate();
    case GameState::Authenticated:
      _serverWatch.Start();
      return _client.Rooms.RoomJoin(RoomTypeCode::Null);
    case GameState::UNDEFINED:
    case GameState::RoomJoined:
    case GameState::RoomEntered:
    case GameState::RoomExited:
      return;
  }
}

void GameStateMachine::Connect() {
  if (_client.Link.IsConnected()) return SetState(GameState::Connected);
  try {
    _client.Link.TryConnectToServer(GlobalConfiguration::Client().SelectedHost()->ToEndpoint());
  } catch (const std::exception& error) {
    Error(LogOf<GameStateMachine>(), "Can't connect to the server.", error);
    SetState(GameState::ConnectionFailed);
  }
}

void GameStateMachine::Authenticate() {
  _client.Api.Identity(Platform::MobileAndroid, 0);
  _client.Api.HandleMessage(this, &GameStateMachine::HandleVersionCheckFailed);
  _client.Api.HandleMessage(this, &GameStateMachine::HandleAuthResponse);
  _client.Auth.TryAuthWithStoredToken();
}

void GameStateMachine::HandleAuthResponse(const AuthResponse& response) {
  Info(LogOf<GameStateMachine>(),
       fmt::format("Authenticate {} NET_ID: {}", NameOf(response.Status), response.UserId));
  if (response.Status != LoginResultTypeCode::Success) return SetDisconnectState(DisconnectCodes::AUTH_ERROR);
  _client.User = {response.UserId, response.UserRole};
  _client.Api.RequestDefs();
}

void GameStateMachine::HandleVersionCheckFailed(const WrongVersionResponse& response) {
  Error(LogOf<GameStateMachine>(),
        "APP_IS_OUTDATED_ERROR " + response.Version.value_or(GameVersion()).ToText());
  SetDisconnectState(DisconnectCodes::APP_IS_OUTDATED_ERROR);
}

void GameStateMachine::HandleDisconnect() {
  Warn(LogOf<GameStateMachine>(),
       fmt::format("[{}] Disconnected from server or can't connect.", NameOf(_state)));
  if (_state != GameState::Disconnected) SetDisconnectState(DisconnectCodes::DISCONNECTED_FROM_SERVER);
}

}  // namespace kelpo
