#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/stage/Field.h"
#include "engine/stage/Handle.h"
#include "foundation/Value.h"

namespace kelpo {

// An event of a component, for users that know only its name, such as bindings.
class AnyComponentEvent : public ComponentMember {
 public:
  // Calls `callback` at each event until the listener is destroyed or stops listening; for null, as long as
  // the component lives. Listeners may be added and removed during an event.
  void ListenAny(const StageItem* listener, std::function<void(const Value&)> callback);
  void StopListening(const StageItem* listener);

 protected:
  using ComponentMember::ComponentMember;
  void Notify(const Value& argument);

 private:
  struct Listener {
    AnyHandle Item;
    bool IsBound;  // the listener ends with the item
    bool HasStopped;
    std::function<void(const Value&)> Callback;

    bool IsOver() const { return HasStopped || (IsBound && Item.Item() == nullptr); }
  };
  std::vector<std::shared_ptr<Listener>> _listeners;
};

// An event without an argument, or with one: ComponentEvent<> Clicked, ComponentEvent<int> Selected.
template <typename Argument = void>
class ComponentEvent final : public AnyComponentEvent {
 public:
  ComponentEvent(Component* owner, const char* name) : AnyComponentEvent(owner, name) {}

  void Listen(const StageItem* listener, std::function<void(const Argument&)> callback) {
    ListenAny(listener,
              [callback = std::move(callback)](const Value& value) { callback(value.As<Argument>()); });
  }
  void operator()(const Argument& argument) { Notify(argument); }
};

template <>
class ComponentEvent<void> final : public AnyComponentEvent {
 public:
  ComponentEvent(Component* owner, const char* name) : AnyComponentEvent(owner, name) {}

  void Listen(const StageItem* listener, std::function<void()> callback) {
    ListenAny(listener, [callback = std::move(callback)](const Value&) { callback(); });
  }
  void operator()() { Notify({}); }
};

}  // namespace kelpo
