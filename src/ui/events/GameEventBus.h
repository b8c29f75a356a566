#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "foundation/TypeRegistry.h"
#include "reactive/Subject.h"
#include "ui/events/GameEvent.h"

namespace kelpo {

class Stage;

// When a handler is called: within Publish, or when the stage runs its routines the next time.
enum class GameEventQueue : std::uint16_t { Immediately, NextFrame };

// Passes game events from publishers to subscribers, which needn't know each other. Each stage has one:
// stage.The<GameEventBus>(). For the main thread only.
//
//     events.Subscribe<GameEventFailure>([this](const GameEventFailure& it) { ... }).AddTo(Alive);
//     events.Subscribe<GameViewEventWeaponChanged>([this] { ... }).AddTo(Alive);
//     events.Publish<GameViewEventWeaponChanged>();
//
// Handlers are called in the order of their subscription, for events of exactly this class. A handler with a
// parameter isn't called if the event was published without an object, as in the last line.
class GameEventBus {
 public:
  explicit GameEventBus(Stage& stage);

  template <std::derived_from<IGameEvent> T, typename Handler>
  [[nodiscard]] Disposable Subscribe(Handler handler, GameEventQueue queue = GameEventQueue::Immediately) {
    if constexpr (std::is_invocable_v<Handler&>) {
      return Subscribe(TypeOf<T>(), std::function<void()>(std::move(handler)), queue);
    } else {
      return Subscribe(
          TypeOf<T>(),
          [handler = std::move(handler)](const IGameEvent& it) mutable {
            handler(static_cast<const T&>(it));
          },
          queue);
    }
  }
  template <std::derived_from<IGameEvent> T>
  void Publish() {
    Publish(TypeOf<T>(), nullptr);
  }
  template <std::derived_from<IGameEvent> T>
  void Publish(T event) {
    Publish(TypeOf<T>(), std::make_shared<const T>(std::move(event)));
  }

  // For events whose class is known by its name only.
  [[nodiscard]] Disposable Subscribe(const TypeDescriptor& type, std::function<void()> handler,
                                     GameEventQueue queue = GameEventQueue::Immediately);
  [[nodiscard]] Disposable Subscribe(const TypeDescriptor& type,
                                     std::function<void(const IGameEvent&)> handler,
                                     GameEventQueue queue = GameEventQueue::Immediately);
  void Publish(const TypeDescriptor& type, std::shared_ptr<const IGameEvent> event);

  // Calls the handlers that wait for the next frame. After that, no handler is called any more.
  void Dispose();

 private:
  using EventPointer = const IGameEvent*;  // null: published without an object
  struct Handlers {
    Subject<EventPointer> Immediately, NextFrame;
  };
  struct Published {
    Handlers* Waiting;
    std::shared_ptr<const IGameEvent> Event;
  };

  Handlers& HandlersOf(const TypeDescriptor& type);
  Disposable Listen(const TypeDescriptor& type, std::function<void(EventPointer)> handler,
                    GameEventQueue queue);
  void RaiseNextFrameQueue();

  std::unordered_map<const TypeDescriptor*, Handlers> _handlers;
  std::vector<Published> _published;
  bool _isDisposed = false;
};

// Registers event classes under their full names. Only registered ones can be published.
template <typename... T>
void RegisterGameEvents(const std::string& nameSpace) {
  Types().AddInterface<IGameEvent>("Core.Client.GameEventSystem.IGameEvent");
  (Types().Add<T>(nameSpace + "." + std::string(TypeOf<T>().Name())).template Implements<IGameEvent>(), ...);
}

// Returns the event class with this full name. The name of a library may follow behind a comma. Throws if
// there is no such event.
const TypeDescriptor& FindGameEventType(std::string_view name);

}  // namespace kelpo
