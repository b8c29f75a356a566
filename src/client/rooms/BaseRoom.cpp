#include "client/rooms/BaseRoom.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/login/GameController.h"
#include "foundation/LogManager.h"
#include "foundation/TypeName.h"
#include "protocol/Form.h"

namespace kelpo {

BaseRoom::BaseRoom(GameController& client, JoinRoomDescriptor descriptor,
                   std::vector<ContextType> supportedContexts)
    : Client(client),
      Descriptor(std::move(descriptor)),
      _supportedContexts(std::move(supportedContexts)),
      _contexts(client) {}

void BaseRoom::Initialize(std::function<void()> ready) {
  if (_state != RoomState::None) {
    throw std::logic_error("Trying to initialize room which is already initialized!");
  }
  _state = RoomState::Initializing;
  _ready = std::move(ready);
  _contexts.CreateContexts(_supportedContexts, [this] { OnInitEnd(); });
}

void BaseRoom::OnInitEnd() {
  _state = RoomState::Initialized;
  _ready();
}

void BaseRoom::Dispose() {
  Client.Api.RemoveAllHandlers(this);
  _contexts.DisposeContexts();
  _state = RoomState::Disposed;
}

void BaseRoom::LogMissing(const TypeDescriptor& context) const {
  Error(LogOf<BaseRoom>(), fmt::format("Room: {} (Context \"{}\" is not supported by current room)",
                                       NameOf(Type()), context.Name()));
}

void BaseRoom::ThrowInvalidCast(const TypeDescriptor& room) const {
  throw InvalidCast(fmt::format("Trying to cast from {} to {}", GetTypeName(*this), room.Name()));
}

}  // namespace kelpo
