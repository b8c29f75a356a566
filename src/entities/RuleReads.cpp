#include "entities/RuleReads.h"

#include <algorithm>

#include "entities/Node.h"

namespace kelpo {

void RuleReads::ReplaceFromHere(const PropertyBase& property) {
  if (property.IsCopy() || property.Owner()->Node == nullptr) return;  // its changes aren't reported
  _dropped.insert(_dropped.end(), _properties.begin() + std::ptrdiff_t(_next), _properties.end());
  _properties.resize(_next);
  _properties.push_back(&property);
  ++_next;
  Node& node = *property.Owner()->Node;
  node.AddReader(node.Metatype->At(property), _rule);
}

void RuleReads::RemoveOldReaders() {
  _dropped.insert(_dropped.end(), _properties.begin() + std::ptrdiff_t(_next), _properties.end());
  _properties.resize(_next);
  for (const PropertyBase* property : _dropped) {
    if (std::ranges::find(_properties, property) != _properties.end()) continue;
    Node& node = *property->Owner()->Node;
    node.RemoveReader(node.Metatype->At(*property), _rule);
  }
  _dropped.clear();
}

void RuleReads::Release() {
  _next = 0;
  RemoveOldReaders();
}

}  // namespace kelpo
