#pragma once

#include <string>
#include <variant>

#include "entities/NetId.h"
#include "foundation/Value.h"

namespace kelpo {

class Entity;
class Metatype;
class PropertyJoint;

// Changes that are sent to the other side. NetEventLog::Add sets the members of this base class.
struct NetEvent {
  int Number = 0;
  int Frame = -1;
  Entity* Sender = nullptr;  // the entity that changed; none for ContainerNetEvent
};

struct FieldChangedNetEvent : NetEvent {
  const class PropertyJoint* PropertyJoint = nullptr;
  Value NewValue;
  Value OldValue;

  // If `earlier` is a change of the same property, takes over its old value, so that this event replaces
  // both. Otherwise returns false.
  bool TryCollapse(const FieldChangedNetEvent& earlier);
};

enum class ItemEventType { Added = 0, Removed = 1 };

struct CollectionItemNetEvent : NetEvent {
  ItemEventType EventType = ItemEventType::Added;
  int Index = 0;
  int JointId = 0;
  Value Item;
  Value Key;
};

enum class CollectionEventType { Cleared = 0 };

struct CollectionSimpleNetEvent : NetEvent {
  CollectionEventType EventType = CollectionEventType::Cleared;
};

enum class ContainerEventType { Activate = 0, Create = 1, Destroy = 2 };

struct ContainerNetEvent : NetEvent {
  ContainerEventType EventType = ContainerEventType::Activate;
  int Id = 0;
  NetId NetPlayer;  // the entity's participant, who may be unknown in this world
  const Metatype* Type = nullptr;
};

struct SignalNetEvent : NetEvent {
  const PropertyJoint* JointInfo = nullptr;
  Value Arguments;
};

using AnyNetEvent = std::variant<FieldChangedNetEvent, CollectionItemNetEvent, CollectionSimpleNetEvent,
                                 ContainerNetEvent, SignalNetEvent>;

inline NetEvent& CommonOf(AnyNetEvent& event) {
  return std::visit([](auto& any) -> NetEvent& { return any; }, event);
}
inline const NetEvent& CommonOf(const AnyNetEvent& event) {
  return CommonOf(const_cast<AnyNetEvent&>(event));
}

std::string ToString(const AnyNetEvent& event);

}  // namespace kelpo
