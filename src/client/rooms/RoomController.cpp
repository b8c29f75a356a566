#include "client/rooms/RoomController.h"

#include <fmt/format.h>

#include "client/login/GameController.h"
#include "client/rooms/MenuRooms.h"
#include "client/rooms/PVPRoom.h"
#include "client/rooms/TutorialRoom.h"
#include "foundation/LogManager.h"
#include "protocol/Form.h"

namespace kelpo {
namespace {

template <typename... TRooms>
std::unique_ptr<BaseRoom> CreateRoom(GameController& client, const JoinRoomDescriptor& descriptor) {
  std::unique_ptr<BaseRoom> room;
  ((descriptor.RoomCode == TRooms::Code && (room = std::make_unique<TRooms>(client, descriptor))) || ...);
  if (room == nullptr) throw std::out_of_range("Unknown room type");
  return room;
}

}  // namespace

RoomController::RoomController(GameController& client) : _client(client) {
  _client.Api.HandleMessage(this, &RoomController::OnRoomJoined);
  _client.Api.HandleMessage(this, &RoomController::OnRoomEntered);
}

RoomController::~RoomController() = default;

void RoomController::RoomJoin(RoomTypeCode code) {
  RoomExit();
  _client.Api.SendJoin(code);
}

void RoomController::RoomEnter() { _client.Api.SendEnter(); }

void RoomController::RoomExit() {
  if (_room == nullptr) return;
  // The room still exists during this: the screens close, and the arsenal saves the equipment through it.
  _client.StateMachine.SetState(GameState::RoomExited);
  if (_room == nullptr) return;  // a subscriber of the state has called RoomExit, too
  _ended.push_back(std::move(_room));
  _ended.back()->Dispose();
}

void RoomController::RoomFail() {
  _client.StateMachine.SetDisconnectState(DisconnectCodes::DISCONNECTED_FROM_SERVER);
}

// The server may also move the player unasked, while screens still show the previous room.
void RoomController::OnRoomJoined(const JoinRoomResponse& response) {
  if (_client.StateMachine.State() == GameState::Connected) return;  // still loading; asks for a room later
  RoomExit();
  const JoinRoomDescriptor descriptor = response.Descriptor.value_or(JoinRoomDescriptor());
  try {
    _room = CreateRoom<RegistrationRoom, WaitRoom, MetaRoom, MatchMakingRoom, PVPRoom, TutorialRoom>(
        _client, descriptor);
  } catch (const std::exception& error) {
    Error(LogOf<RoomController>(), "Can't create the room " + NameOf(descriptor.RoomCode), error);
    return RoomFail();
  }
  Info(LogOf<RoomController>(), "Room created : " + NameOf(descriptor.RoomCode));
  _room->Initialize([this, code = descriptor.RoomCode] { OnRoomReady.OnNext(code); });
  _client.StateMachine.SetState(GameState::RoomJoined);
}

void RoomController::OnRoomEntered(const EnterRoomResponse&) {
  const GameState state = _client.StateMachine.State();
  if (state != GameState::RoomJoined) {
    return Error(LogOf<RoomController>(), "Invalid usage of Room entered! Current state: " + NameOf(state));
  }
  _room->OnEntered();
  _client.StateMachine.SetState(GameState::RoomEntered);
}

}  // namespace kelpo
