#pragma once

#include "client/link/PingHandler.h"
#include "client/login/AuthenticationManager.h"
#include "client/login/ClientServices.h"
#include "client/login/GameSession.h"
#include "client/login/GameStateMachine.h"
#include "client/login/PrivateUserProfileData.h"
#include "client/rooms/RoomController.h"

namespace kelpo {

// The whole client of the game server, without graphics. Only for the main thread.
class GameController {
 public:
  explicit GameController(ClientServices services);
  GameController(const GameController&) = delete;
  GameController& operator=(const GameController&) = delete;
  ~GameController() { Dispose(); }

  // Must be called first in each frame. Frees the rooms that ended in the last frame, then handles the
  // server's messages. So no room is freed while one of its own functions runs.
  void Update();

  // Leaves the room and the server, for good.
  void Dispose();

  const ClientServices Services;
  ConnectionAdapter Link;
  GameServerAPI Api;
  AuthenticationManager Auth;
  PrivateUserProfileData User;
  GameSession CurrentSession;
  RoomController Rooms;
  GameStateMachine StateMachine;
  PingHandler Ping;

 private:
  bool _isDisposed = false;
};

}  // namespace kelpo
