#pragma once

#include <string>

#include "entities/RuleValue.h"
#include "foundation/Value.h"

namespace kelpo {

// What listeners in the same world are told, at once and inside the change. Nothing of this is sent; what
// the other side is told stands in entities/NetEvents.h.

enum class EventKind { ValueChanged, SignalCalled, CollectionChanged, Lifetime };

struct Event {
  EventKind Kind;
  Entity& Sender;  // who caused it
};

enum class LifetimeEventType { Activating, Initializing, Created, OnStarted, OnDestroyed };

struct LifetimeEvent : Event {
  LifetimeEvent(Entity& sender, LifetimeEventType type)
      : Event{EventKind::Lifetime, sender}, EventType(type) {}

  LifetimeEventType EventType;
};

// Concerns one rule of one entity, which need not be the one that caused it.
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
  Entity* Collection;  // null where a listener's collection was none
  int Index = 0;       // in a list
  int JointId = 0;     // names the item as long as it stays
  Value Item;
  Value Key;  // in a dictionary
};

struct CollectionChangedEvent : RuleEvent {
  CollectionChangedEvent(RuleValue& rule, Entity& sender, const CollectionEvent& change)
      : RuleEvent(EventKind::CollectionChanged, rule, sender), Change(change) {}

  const CollectionEvent& Change;
};

}  // namespace kelpo
