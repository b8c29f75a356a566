#pragma once

#include <cstddef>

#include "foundation/Value.h"

namespace kelpo {

class Entity;
class Node;
class PropertyBase;
class PropertyJoint;

// One change of a property of an entity in a world. Construct it before the value is written: it saves the
// current values of all rules that read the property. Afterwards call MoveLink (for a link), Log and
// CheckRules, in this order.
class PropertyChange {
 public:
  PropertyChange(Node& node, const PropertyBase& property);
  ~PropertyChange();
  PropertyChange(const PropertyChange&) = delete;
  PropertyChange& operator=(const PropertyChange&) = delete;

  void MoveLink(Entity* from, Entity* to);
  bool IsLogged() const { return _isLogged; }
  void Log(Value oldValue, Value newValue);
  void CheckRules();

 private:
  PropertyChange(Node& node, const PropertyJoint& joint);

  Node& _node;
  const PropertyJoint& _joint;
  bool _isLogged;
  std::size_t _firstRule = 0;  // the rules to check, in the dispatcher's stack
  std::size_t _nextRule = 0;
  std::size_t _endOfRules = 0;
};

}  // namespace kelpo
