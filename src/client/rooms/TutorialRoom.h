#pragma once

#include "client/rooms/BaseBattleRoom.h"
#include "reactive/CompositeDisposable.h"
#include "sessions/ClientGameSessionBase.h"
#include "sessions/ServerGameSessionBase.h"

namespace kelpo {

struct InventorySlotEntry;
class Player;

// The server's session of a match that runs inside the client.
class TutorialServerGameSession final : public ServerGameSessionBase {
 public:
  TutorialServerGameSession(AntiCore& core, const IClock& clock, NetId client)
      : ServerGameSessionBase(core, clock), _client(core.Domain.GetOrCreateNetPlayer(client)) {}

  List<Bytes> EventsToClient;  // of the last tick

 private:
  void OnUpdate() override {
    ProcessCoreLogic();
    EventsToClient = GetEventsForNetPlayer(_client);
  }

  NetPlayer& _client;
};

// The player's session of the same match.
class TutorialClientGameSession final : public ClientGameSessionBase {
 public:
  using ClientGameSessionBase::ClientGameSessionBase;

  List<Bytes> EventsToServer;  // of the last tick

 private:
  void OnUpdate() override { EventsToServer = ProcessClientLogic(); }
};

// The tutorial: a match without the game server. The client runs both worlds, the server's and the player's,
// which exchange the same bytes as in any match.
class TutorialRoom final : public BaseBattleRoom {
 public:
  static constexpr RoomTypeCode Code = RoomTypeCode::Tutorial;

  AntiCore ServerCore{0};

  TutorialRoom(GameController& client, JoinRoomDescriptor descriptor);

  void StartSession() override;
  void Dispose() override;

 private:
  void OnInitEnd() override;
  void ConnectPlayer(const Optional<InventorySlotEntry>& inventory);
  void Tick(int frameId) override;
  void OnTutorialFinished();

  TutorialServerGameSession _serverSession;
  TutorialClientGameSession _clientSession{Core};
  Player* _player = nullptr;  // in ServerCore
  bool _isEntered = false;
  CompositeDisposable _subscriptions;
};

}  // namespace kelpo
