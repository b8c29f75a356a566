#pragma once

#include <functional>

#include "entities/Events.h"
#include "entities/RuleValue.h"

namespace kelpo {

// One wish of one listener to be called. It stands in the list of what it listens to and goes with it, or
// with its listener.
class Subscription {
 public:
  using Action = std::function<void(const Event&)>;

  Subscription(EventKind kind, Entity& listener, Action action)
      : Kind(kind), Listener(listener), Call(std::move(action)) {}

  const EventKind Kind;
  Entity& Listener;
  const Action Call;
  Subscriptions* Home = nullptr;
  bool Removed = false;  // marked while events are under way; taken out later
};

}  // namespace kelpo
