#include "client/login/GameController.h"

#include "foundation/LogManager.h"

namespace kelpo {

GameController::GameController(ClientServices services)
    : Services(std::move(services)),
      Link(Services.MakeTcpClient, Services.Clock),
      Api(Link),
      Auth(Api, Services.Machine, Services.SignIn),
      Rooms(*this),
      StateMachine(*this),
      Ping(Api, Services.Routines, Services.Clock) {}

void GameController::Update() {
  Rooms.FreeEnded();
  Link.Update();
}

void GameController::Dispose() {
  if (std::exchange(_isDisposed, true)) return;
  Trace(LogOf<GameController>(), "Dispose");
  Link.OnConnect = Link.OnDisconnect = Link.OnError = nullptr;
  Link.OnMessage = nullptr;
  Link.DisconnectFromServer();
  Rooms.RoomExit();
}

}  // namespace kelpo
