#pragma once

#include "client/rooms/BaseBattleRoom.h"
#include "client/rooms/ClientGameSession.h"

namespace kelpo {

// A match with others, on the game server.
class PVPRoom final : public BaseBattleRoom {
 public:
  static constexpr RoomTypeCode Code = RoomTypeCode::PVP;

  PVPRoom(GameController& client, JoinRoomDescriptor descriptor);

  void StartSession() override;
  void Dispose() override;
  bool IsOver() const { return _gameSession.IsStopped(); }  // the player sees the results

 private:
  void Tick(int frameId) override;
  void HandleRoomClosing(const MatchResultsResponse& response);
  void HandleQuitPvPRoom(const QuitPvPRoom& response);
  void EndMatch(const List<MatchResultDto>& results);

  ClientGameSession _gameSession;
};

}  // namespace kelpo
