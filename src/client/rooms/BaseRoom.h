#pragma once

#include <functional>
#include <vector>

#include "client/contexts/ContextsManager.h"
#include "foundation/Link.h"
#include "protocol/ConnectionMessages.h"

namespace kelpo {

class GameController;

// The client's half of a place on the server in which the player is: the menu, the queue, a match. It has the
// contexts that belong to that place.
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

  // Calls `ready` when the room is, in a later frame. Once.
  void Initialize(std::function<void()> ready);

  // The server has let the player in.
  virtual void OnEntered() {}

  // Everything ends, but the memory stays until the next frame.
  virtual void Dispose();

  // None when the room hasn't got it or isn't ready, which is logged.
  template <typename TContext>
  Link<TContext> RequestContext() const {
    TContext* context = _contexts.Find<TContext>();
    if (context == nullptr) LogMissing(TypeOf<TContext>());
    return context;
  }

  // The room as what it is; anything else is an error.
  template <typename TRoom>
  TRoom& As() {
    if (auto* room = dynamic_cast<TRoom*>(this)) return *room;
    ThrowIsNo(TypeOf<TRoom>());
  }

 protected:
  // All contexts are ready, and so is the room. One that needs more calls this when it has it.
  virtual void OnInitEnd();

  GameController& Client;
  const JoinRoomDescriptor Descriptor;

 private:
  void LogMissing(const TypeDescriptor& context) const;
  [[noreturn]] void ThrowIsNo(const TypeDescriptor& room) const;

  const std::vector<ContextType> _supportedContexts;
  ContextsManager _contexts;
  RoomState _state = RoomState::None;
  std::function<void()> _ready;
};

}  // namespace kelpo
