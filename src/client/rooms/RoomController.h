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

  // The player's current room; null between two rooms.
  BaseRoom* Room() const { return _room.get(); }

  // Emitted when the new room's contexts are ready, so that it can be shown.
  Subject<RoomTypeCode> OnRoomReady;

  void RoomJoin(RoomTypeCode code);  // leaves the current one at once; Null: the server chooses
  void RoomEnter();                  // tells the server that the client is ready for the room
  void RoomExit();
  void RoomFail();  // the client can't show the room: disconnects

  // Frees the rooms that have ended. They are kept until then, as a room may end within its own functions.
  void FreeEnded() { _ended.clear(); }

 private:
  void OnRoomJoined(const JoinRoomResponse& response);
  void OnRoomEntered(const EnterRoomResponse& response);

  GameController& _client;
  std::unique_ptr<BaseRoom> _room;
  std::vector<std::unique_ptr<BaseRoom>> _ended;
};

}  // namespace kelpo
