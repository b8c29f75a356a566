#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/stage/Field.h"
#include "engine/stage/Handle.h"
#include "foundation/Value.h"

namespace kelpo {

// Something that happens to a component, seen by someone who knows its name only.
class AnyComponentEvent : public ComponentMember {
 public:
  // The listener hears it until it is gone or stops; without one, for as long as the component lives.
  // Listeners may come, stop and go while they are being told.
  void ListenAny(const StageItem* listener, std::function<void(const Value&)> heard);
  void StopListening(const StageItem* listener);

 protected:
  using ComponentMember::ComponentMember;
  void Tell(const Value& argument);

 private:
  struct Listener {
    AnyHandle Item;
    bool IsBound;  // to the life of the item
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
