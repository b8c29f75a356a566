#pragma once

#include <memory>
#include <vector>

#include "client/rooms/BaseRoom.h"
#include "reactive/Subject.h"

namespace kelpo {

// Brings the player from room to room. The server decides which one it is.
class RoomController {
 public:
  explicit RoomController(GameController& client);
  ~RoomController();

  // The room that the player is in now; null while he is on the way.
  BaseRoom* Room() const { return _room.get(); }

  // Its contexts can be used: time to show it.
  Subject<RoomTypeCode> OnRoomReady;

  void RoomJoin(RoomTypeCode code);  // leaves the present one at once; Null: wherever the server likes
  void RoomEnter();                  // the client is ready for what happens in there
  void RoomExit();
  void RoomFail();  // the client can't show it: the player has to begin anew

  // Rooms that ended stay in memory until then, as they may have ended in a call of their own.
  void FreeEnded() { _ended.clear(); }

 private:
  void OnRoomJoined(const JoinRoomResponse& response);
  void OnRoomEntered(const EnterRoomResponse& response);
  void End();

  GameController& _client;
  std::unique_ptr<BaseRoom> _room;
  std::vector<std::unique_ptr<BaseRoom>> _ended;
};

}  // namespace kelpo
