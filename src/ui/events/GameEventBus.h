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

// When a handler is called: within the publication, or in the next step of the stage's routines.
enum class GameEventQueue : std::uint16_t { Immediately, NextFrame };

// Tells of what has happened to those who want to know, without either side knowing the other. There is
// one for a stage: stage.The<GameEventBus>(). For the main thread.
//
//     events.Subscribe<GameEventFailure>([this](const GameEventFailure& it) { ... }).AddTo(Alive);
//     events.Subscribe<GameViewEventWeaponChanged>([this] { ... }).AddTo(Alive);
//     events.Publish<GameViewEventWeaponChanged>();
//
// Handlers are called in the order they came, for events of exactly this class. One that wants to see the
// event isn't called when it was published without one, as in the last line.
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

  // For whoever knows the class by its name only.
  [[nodiscard]] Disposable Subscribe(const TypeDescriptor& type, std::function<void()> handler,
                                     GameEventQueue queue = GameEventQueue::Immediately);
  [[nodiscard]] Disposable Subscribe(const TypeDescriptor& type,
                                     std::function<void(const IGameEvent&)> handler,
                                     GameEventQueue queue = GameEventQueue::Immediately);
  void Publish(const TypeDescriptor& type, std::shared_ptr<const IGameEvent> event);

  // Calls all who wait for the next frame, and then nobody any more.
  void Dispose();

 private:
  using Told = const IGameEvent*;  // null: published without one
  struct Handlers {
    Subject<Told> Immediately, NextFrame;
  };
  struct Published {
    Handlers* Waiting;
    std::shared_ptr<const IGameEvent> Event;
  };

  Handlers& HandlersOf(const TypeDescriptor& type);
  Disposable Listen(const TypeDescriptor& type, std::function<void(Told)> handler, GameEventQueue queue);
  void RaiseNextFrameQueue();

  std::unordered_map<const TypeDescriptor*, Handlers> _handlers;
  std::vector<Published> _published;
  bool _isDisposed = false;
};

// Makes the classes known by their full names. One that isn't can't be published.
template <typename... T>
void RegisterGameEvents(const std::string& nameSpace) {
  Types().AddInterface<IGameEvent>("Core.Client.GameEventSystem.IGameEvent");
  (Types().Add<T>(nameSpace + "." + std::string(TypeOf<T>().Name())).template Implements<IGameEvent>(), ...);
}

// The class of that full name; behind a comma there may be the name of a library.
const TypeDescriptor& FindGameEventType(std::string_view name);

}  // namespace kelpo
