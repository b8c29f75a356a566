#include "entities/Property.h"

#include "entities/Node.h"

namespace kelpo {

void LinkProperty::Set(Entity* target) {
  if (_target == target) return;
  Node* node = OwnerNode();
  if (node == nullptr) {
    _target = target;
    return;
  }
  PropertyChange change(*node, *this);
  Entity* const old = std::exchange(_target, target);
  change.MoveLink(old, target);
  if (change.IsLogged()) change.Log(Value(old), Value(target));
  change.CheckRules();
}

}  // namespace kelpo
