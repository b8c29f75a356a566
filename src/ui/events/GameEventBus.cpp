#include "ui/events/GameEventBus.h"

#include <stdexcept>

#include "engine/stage/Stage.h"
#include "foundation/LogManager.h"
#include "foundation/TypeName.h"

namespace kelpo {

std::uint64_t IGameEventSoundLoop::NewSourceId() {
  static std::uint64_t last = 0;
  return ++last;
}

GameEventBus::GameEventBus(Stage& stage) {
  stage.Every(FrameStep::Routines, [this] { RaiseNextFrameQueue(); });
}

GameEventBus::Handlers& GameEventBus::HandlersOf(const TypeDescriptor& type) {
  const auto known = _handlers.find(&type);
  if (known != _handlers.end()) return known->second;
  if (!type.IsRegistered()) throw std::logic_error("Unable to find type id: " + TypeName(type));
  if (!type.IsDerivedFrom(TypeOf<IGameEvent>()))
    throw std::logic_error("Type \"" + TypeName(type) + "\" is not game event!");
  return _handlers[&type];
}

Disposable GameEventBus::Subscribe(const TypeDescriptor& type, std::function<void()> handler,
                                   GameEventQueue queue) {
  return Listen(type, [handler = std::move(handler)](EventPointer) { handler(); }, queue);
}

Disposable GameEventBus::Subscribe(const TypeDescriptor& type, std::function<void(const IGameEvent&)> handler,
                                   GameEventQueue queue) {
  const auto hear = [handler = std::move(handler)](EventPointer event) {
    if (event != nullptr) handler(*event);
  };
  return Listen(type, hear, queue);
}

// In the next frame, the publisher can't catch exceptions any more. They are logged, and the other handlers
// are still called.
Disposable GameEventBus::Listen(const TypeDescriptor& type, std::function<void(EventPointer)> handler,
                                GameEventQueue queue) {
  Handlers& handlers = HandlersOf(type);
  if (queue == GameEventQueue::Immediately) return handlers.Immediately.Subscribe(std::move(handler));
  return handlers.NextFrame.Subscribe([&type, handler = std::move(handler)](EventPointer event) {
    try {
      handler(event);
    } catch (const std::exception& error) {
      Error(LogOf<GameEventBus>(), "A handler of " + TypeName(type) + " failed.", error);
    }
  });
}

void GameEventBus::Publish(const TypeDescriptor& type, std::shared_ptr<const IGameEvent> event) {
  if (_isDisposed) return;
  Handlers& handlers = HandlersOf(type);
  handlers.Immediately.OnNext(event.get());
  _published.push_back({&handlers, std::move(event)});
}

// Events that the handlers publish now wait for the next frame.
void GameEventBus::RaiseNextFrameQueue() {
  for (const Published& published : std::exchange(_published, {}))
    published.Waiting->NextFrame.OnNext(published.Event.get());
}

void GameEventBus::Dispose() {
  _isDisposed = true;
  RaiseNextFrameQueue();
}

const TypeDescriptor& FindGameEventType(std::string_view name) {
  name = name.substr(0, name.find(','));
  if (name.empty()) throw std::invalid_argument("Game Event Type is not specified.");
  const TypeDescriptor* type = Types().Find(name);
  if (type == nullptr || !type->IsDerivedFrom(TypeOf<IGameEvent>()))
    throw std::invalid_argument("Game Event Type is not valid: " + std::string(name));
  return *type;
}

}  // namespace kelpo
