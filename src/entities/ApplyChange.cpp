#include "entities/ApplyChange.h"

#include <stdexcept>

#include "entities/Metatype.h"
#include "entities/PrimitiveCollection.h"
#include "entities/Signal.h"
#include "entities/ValueText.h"

namespace kelpo {

void ApplyChange(const FieldChangedNetEvent& event) {
  event.PropertyJoint->Write(*event.Sender, event.NewValue);
}

void ApplyChange(const CollectionItemNetEvent& event) {
  static_cast<PrimitiveCollection*>(event.Sender)->ApplyItemEvent(event);
}

void ApplyChange(const CollectionSimpleNetEvent& event) {
  if (event.EventType != CollectionEventType::Cleared) throw std::out_of_range("EventType");
  static_cast<PrimitiveCollection*>(event.Sender)->Clear();
}

void ApplyChange(const SignalNetEvent& event) {
  const PropertyJoint& joint = *event.JointInfo;
  const auto* const signal = joint.Read(*event.Sender).As<const SignalBase*>();
  if (!joint.Type->AcceptsArguments(event.Arguments))
    throw InvalidCast(joint.ToString() + " can't be called with " + TextOf(event.Arguments));
  signal->CallWith(event.Arguments);
}

}  // namespace kelpo
