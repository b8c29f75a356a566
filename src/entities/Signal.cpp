#include "entities/Signal.h"

#include "entities/Dispatcher.h"
#include "entities/Node.h"

namespace kelpo {

bool SignalBase::IsNoneOr(const TypeDescriptor& type, const Value& value) {
  Entity* const* const entity = value.If<Entity*>();
  if (entity == nullptr) return value.IsEmpty();
  return *entity == nullptr || Metatype::Get(type).Accepts(**entity);
}

void SignalBase::CallWith(const Value& arguments) const {
  Node* node = _origin->OwnerNode();
  if (node == nullptr || !node->IsValid()) return;

  const PropertyJoint& joint = node->Metatype->At(*_origin);
  for (RuleValue* rule : std::vector(node->ReadersOf(joint))) {
    if (node->IsValid()) node->Dispatcher->Dispatch(SignalEvent(*rule, *node->Entity, arguments));
  }
  if (node->CanSendNetEvents())
    node->Dispatcher->Log.Add(SignalNetEvent{{}, &joint, arguments}, node->Entity);
}

}  // namespace kelpo
