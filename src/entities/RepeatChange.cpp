#include "entities/RepeatChange.h"

#include <stdexcept>

#include "entities/Metatype.h"
#include "entities/PrimitiveCollection.h"
#include "entities/Signal.h"

namespace kelpo {

void RepeatChange(const FieldChangedNetEvent& event) {
  event.PropertyJoint->Write(*event.Sender, event.NewValue);
}

void RepeatChange(const CollectionItemNetEvent& event) {
  static_cast<PrimitiveCollection*>(event.Sender)->ApplyItemEvent(event);
}

void RepeatChange(const CollectionSimpleNetEvent& event) {
  if (event.EventType != CollectionEventType::Cleared) throw std::out_of_range("EventType");
  static_cast<PrimitiveCollection*>(event.Sender)->Clear();
}

void RepeatChange(const SignalNetEvent& event) {
  event.JointInfo->Read(*event.Sender).As<const SignalBase*>()->CallWith(event.Arguments);
}

}  // namespace kelpo
