#pragma once

#include <string>

#include "entities/RuleValue.h"
#include "foundation/Value.h"

namespace kelpo {

// Events for listeners in the same world, which are called at once, within the change. They aren't sent: the
// events for the other side are in entities/NetEvents.h.

enum class EventKind { ValueChanged, SignalCalled, CollectionChanged, Lifetime };

struct Event {
  EventKind Kind;
  Entity& Sender;  // the entity that caused it
};

enum class LifetimeEventType { Activating, Initializing, Created, OnStarted, OnDestroyed };

struct LifetimeEvent : Event {
  LifetimeEvent(Entity& sender, LifetimeEventType type)
      : Event{EventKind::Lifetime, sender}, EventType(type) {}

  LifetimeEventType EventType;
};

// An event for one rule of one entity (Subject), which may be another one than the sender.
struct RuleEvent : Event {
  RuleEvent(EventKind kind, RuleValue& rule, Entity& sender) : Event{kind, sender}, Rule(rule) {}

  RuleValue& Rule;
  Entity& Subject() const;
};

struct ValueChangedEvent : RuleEvent {
  ValueChangedEvent(RuleValue& rule, Entity& sender) : RuleEvent(EventKind::ValueChanged, rule, sender) {}

  Value OldValue;
  Value NewValue;
};

struct SignalEvent : RuleEvent {
  SignalEvent(RuleValue& rule, Entity& sender, const Value& arguments)
      : RuleEvent(EventKind::SignalCalled, rule, sender), Arguments(arguments) {}

  const Value& Arguments;
};

enum class CollectionChange { Added, Removed, Cleared };

struct CollectionEvent {
  CollectionChange Change;
  Entity* Collection;  // null if the property was null until now
  int Index = 0;       // in a list
  int JointId = 0;     // identifies the item while it is in the collection
  Value Item;
  Value Key;  // in a dictionary
};

struct CollectionChangedEvent : RuleEvent {
  CollectionChangedEvent(RuleValue& rule, Entity& sender, const CollectionEvent& change)
      : RuleEvent(EventKind::CollectionChanged, rule, sender), Change(change) {}

  const CollectionEvent& Change;
};

}  // namespace kelpo
