#pragma once

#include "client/login/ServerWatch.h"
#include "protocol/ConnectionMessages.h"
#include "reactive/Subject.h"

namespace kelpo {

class GameController;

ENUMERATION(GameState, "Game.Client.GameStates", UNDEFINED = 0, Disconnected = 1, ConnectionFailed = 2,
            WaitForConnect = 3, Connected = 4, Authenticated = 5, RoomJoined = 6, RoomEntered = 7,
            RoomExited = 8)

ENUMERATION_OF(std::uint8_t, DisconnectCodes, "Game.Client.GameStates.StateDisconnected", AUTH_ERROR = 0,
               SERVER_NOT_FOUND = 1, DISCONNECTED_FROM_SERVER = 2, APP_IS_OUTDATED_ERROR = 3,
               DISCONNECTED_BY_PING = 4)

// The state of the client's connection to the game server. Entering a state does that state's work, and most
// states lead to the next one by themselves:
//
//     WaitForConnect     set when a server has been chosen; connects
//     Connected          logs in and requests the definitions
//     Authenticated      set when the game's resources are loaded; requests a room, and checks from then on
//                        whether the server still answers
//     RoomJoined, RoomEntered, RoomExited      set by the RoomController for each room
//
// Every error leads to Disconnected and emits one FatalConnectionError. The client doesn't reconnect itself.
class GameStateMachine {
 public:
  explicit GameStateMachine(GameController& client);
  ~GameStateMachine() { _authFailed.Dispose(); }

  // Emits each new state. If entering a state leads to another one at once, the second is emitted twice and
  // the first never.
  Subject<GameState> OnStateChanged;
  Subject<DisconnectCodes> FatalConnectionError;

  GameState State() const { return _state; }
  void SetState(GameState state);
  void SetDisconnectState(DisconnectCodes code);

 private:
  void Enter(GameState state);
  void Connect();
  void Authenticate();
  void HandleAuthResponse(const AuthResponse& response);
  void HandleVersionCheckFailed(const WrongVersionResponse& response);
  void HandleDisconnect();

  GameController& _client;
  ServerWatch _serverWatch;
  GameState _state = GameState::UNDEFINED;
  Disposable _authFailed;
};

}  // namespace kelpo
