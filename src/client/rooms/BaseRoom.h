#pragma once

#include <functional>
#include <vector>

#include "client/contexts/ContextsManager.h"
#include "foundation/Link.h"
#include "protocol/ConnectionMessages.h"

namespace kelpo {

class GameController;

// The client's side of a room on the server: the menu, the queue or a match. It owns the contexts that belong
// to this room.
class BaseRoom {
 public:
  BaseRoom(GameController& client, JoinRoomDescriptor descriptor, std::vector<ContextType> supportedContexts);
  BaseRoom(const BaseRoom&) = delete;
  BaseRoom& operator=(const BaseRoom&) = delete;
  virtual ~BaseRoom() = default;

  enum class RoomState { None, Initializing, Initialized, Disposed };
  RoomState State() const { return _state; }
  RoomTypeCode Type() const { return Descriptor.RoomCode; }
  const String& RoomName() const { return Descriptor.RoomInstanceId; }

  // Starts the contexts, and calls `ready` in a later frame when all are ready. Throws if called again.
  void Initialize(std::function<void()> ready);

  // Called when the server has let the player in.
  virtual void OnEntered() {}

  // Ends the room and its contexts. RoomController frees the memory in the next frame.
  virtual void Dispose();

  // Null, with an error in the log, if the room has no such context or it isn't ready.
  template <typename TContext>
  Link<TContext> RequestContext() const {
    TContext* context = _contexts.Find<TContext>();
    if (context == nullptr) LogMissing(TypeOf<TContext>());
    return context;
  }

  // Casts the room to TRoom; throws InvalidCast if it is of another class.
  template <typename TRoom>
  TRoom& As() {
    if (auto* room = dynamic_cast<TRoom*>(this)) return *room;
    ThrowInvalidCast(TypeOf<TRoom>());
  }

 protected:
  // Called when all contexts are ready; reports the room as ready. A room that needs more overrides this, and
  // calls BaseRoom::OnInitEnd later.
  virtual void OnInitEnd();

  GameController& Client;
  const JoinRoomDescriptor Descriptor;

 private:
  void LogMissing(const TypeDescriptor& context) const;
  [[noreturn]] void ThrowInvalidCast(const TypeDescriptor& room) const;

  const std::vector<ContextType> _supportedContexts;
  ContextsManager _contexts;
  RoomState _state = RoomState::None;
  std::function<void()> _ready;
};

}  // namespace kelpo
