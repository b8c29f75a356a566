#pragma once

#include <functional>

#include "entities/Events.h"
#include "entities/RuleValue.h"

namespace kelpo {

// A callback of one listener. It is removed with the listener, or with the entity that it listens to.
class Subscription {
 public:
  using Action = std::function<void(const Event&)>;

  Subscription(EventKind kind, Entity& listener, Action action)
      : Kind(kind), Listener(listener), Call(std::move(action)) {}

  const EventKind Kind;
  Entity& Listener;
  const Action Call;
  Subscriptions* ContainingList = nullptr;
  bool Removed = false;  // not called any more; CleanSubscriptions deletes it
};

}  // namespace kelpo
