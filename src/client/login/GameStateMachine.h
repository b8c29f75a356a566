#pragma once

#include "foundation/Coroutine.h"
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

constexpr float PatienceWithServer = 20;  // seconds

// How far the client has come with the game server. Entering a state does the work of that step; most states
// follow by themselves:
//
//     WaitForConnect     set by whoever has chosen a server; connects
//     Connected          logs in and asks for the definitions
//     Authenticated      set by whoever has loaded what the game needs; asks for a room, and from then on
//                        looks whether the server still answers
//     RoomJoined, RoomEntered, RoomExited      again and again, by the RoomController
//
// Whatever goes wrong ends in Disconnected, with one FatalConnectionError. Nobody connects again by himself.
class GameStateMachine {
 public:
  explicit GameStateMachine(GameController& client);
  ~GameStateMachine();

  // Each new state. Where entering one led on to another, only that one is told, twice.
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
  Coroutine WatchServer();

  GameController& _client;
  const std::uint64_t _watching;  // its tag
  GameState _state = GameState::UNDEFINED;
  Disposable _authFailed;
};

}  // namespace kelpo
