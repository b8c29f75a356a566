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
  // Calls `heard` at each event until the listener is destroyed or stops listening; for null, as long as the
  // component lives. Listeners may be added and removed during an event.
  void ListenAny(const StageItem* listener, std::function<void(const Value&)> heard);
  void StopListening(const StageItem* listener);

 protected:
  using ComponentMember::ComponentMember;
  void Tell(const Value& argument);

 private:
  struct Listener {
    AnyHandle Item;
    bool IsBound;  // the listener ends with the item
    bool HasStopped;
    std::function<void(const Value&)> Heard;

    bool IsOver() const { return HasStopped || (IsBound && Item.Item() == nullptr); }
  };
  std::vector<std::shared_ptr<Listener>> _listeners;
};

// An event without an argument, or with one: ComponentEvent<> Clicked, ComponentEvent<int> Selected.
template <typename Argument = void>
class ComponentEvent final : public AnyComponentEvent {
 public:
  ComponentEvent(Component* owner, const char* name) : AnyComponentEvent(owner, name) {}

  void Listen(const StageItem* listener, std::function<void(const Argument&)> heard) {
    ListenAny(listener, [heard = std::move(heard)](const Value& value) { heard(value.As<Argument>()); });
  }
  void operator()(const Argument& argument) { Tell(argument); }
};

template <>
class ComponentEvent<void> final : public AnyComponentEvent {
 public:
  ComponentEvent(Component* owner, const char* name) : AnyComponentEvent(owner, name) {}

  void Listen(const StageItem* listener, std::function<void()> heard) {
    ListenAny(listener, [heard = std::move(heard)](const Value&) { heard(); });
  }
  void operator()() { Tell({}); }
};

}  // namespace kelpo
