#pragma once

#include <memory>
#include <vector>

#include "entities/RuleReads.h"
#include "foundation/Value.h"

namespace kelpo {

class Entity;
class Node;
class PropertyChange;
class Rule;
class Subscription;

using Subscriptions = std::vector<std::unique_ptr<Subscription>>;

// A rule in one world, and its listeners for all entities of the class.
struct WorldRule {
  const class Rule& Rule;
  Subscriptions Listeners;
};

// The value of a rule for one entity, and the properties that it read. Only created for rules with listeners.
class RuleValue {
 public:
  RuleValue(WorldRule& rule, Node& node);
  ~RuleValue();

  WorldRule& Rule;
  class Node& Node;
  Subscriptions Listeners;  // those for this entity only

  // Evaluates the rule only to learn which properties it reads. Calls no listener and ignores all errors.
  void UpdateReads();
  // Called before a change, after it, and after its listeners. Check returns true if the value differs from
  // the saved one. Changes within another change are compared with the same saved value, and the first one to
  // find a difference reports it.
  void Save(const PropertyChange& change);
  bool Check(Value& oldValue, Value& newValue);
  void Forget(const PropertyChange& change);
  // Called when the entity is destroyed.
  void Release() { _reads.Release(); }

  friend bool operator<(const RuleValue& a, const RuleValue& b);

 private:
  bool HasListeners() const { return !Listeners.empty() || !Rule.Listeners.empty(); }
  Value Evaluate();

  RuleReads _reads{*this};
  Value _saved;
  const PropertyChange* _savedFor = nullptr;
  const int _serial;  // rules of the same name run in the order of creation
};

}  // namespace kelpo
