#include "entities/PropertyChange.h"

#include "entities/Dispatcher.h"
#include "entities/Node.h"

namespace kelpo {

PropertyChange::PropertyChange(Node& node, const PropertyJoint& joint)
    : _node(node),
      _joint(joint),
      _isLogged(Has(joint.Flags, Replicated) && node.CanSendNetEvents() && !node.SourceChangedDisabled) {}

// Calls another constructor first, so that the destructor cleans up the stack even if a rule throws here.
PropertyChange::PropertyChange(Node& node, const PropertyBase& property)
    : PropertyChange(node, node.Metatype->At(property)) {
  const std::vector<RuleValue*>& readers = node.ReadersOf(_joint);
  if (readers.empty() || node.SourceChangedDisabled) return;

  std::vector<RuleValue*>& stack = node.Dispatcher->_rulesToCheck;
  _firstRule = _nextRule = stack.size();
  stack.insert(stack.end(), readers.begin(), readers.end());
  _endOfRules = stack.size();
  for (std::size_t i = _firstRule; i < _endOfRules; ++i) stack[i]->Save(*this);
}

PropertyChange::~PropertyChange() {
  std::vector<RuleValue*>& stack = _node.Dispatcher->_rulesToCheck;
  for (; _nextRule < _endOfRules; ++_nextRule) stack[_nextRule]->Forget(*this);
  if (_endOfRules > 0) stack.resize(_firstRule);
}

void PropertyChange::MoveLink(Entity* from, Entity* to) {
  if (!_node.IsValid() || _node.SourceChangedDisabled) return;
  if (from != nullptr && from->Node != nullptr) _node.DetachSource(_joint.Id, &_joint, *from->Node);
  if (to != nullptr && to->Node != nullptr) _node.AttachSource(_joint.Id, &_joint, *to->Node);
}

void PropertyChange::Log(Value oldValue, Value newValue) {
  _node.Dispatcher->Log.Add(FieldChangedNetEvent{{}, &_joint, std::move(newValue), std::move(oldValue)},
                            _node.Entity);
}

void PropertyChange::CheckRules() {
  if (!_node.IsValid()) return;
  const std::vector<RuleValue*>& stack = _node.Dispatcher->_rulesToCheck;
  for (; _nextRule < _endOfRules; ++_nextRule) {
    RuleValue& rule = *stack[_nextRule];
    ValueChangedEvent event(rule, *_node.Entity);
    if (rule.Check(event.OldValue, event.NewValue)) _node.Dispatcher->Dispatch(event);
    rule.Forget(*this);
  }
}

}  // namespace kelpo
