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

// One rule in one world, with those who listen to it on every entity of its class.
struct WorldRule {
  const class Rule& Rule;
  Subscriptions Listeners;
};

// One rule of one entity: what it said last and which properties it read for that. It exists only where
// somebody listens.
class RuleValue {
 public:
  RuleValue(WorldRule& rule, Node& node);
  ~RuleValue();

  WorldRule& Rule;
  class Node& Node;
  Subscriptions Listeners;  // those who listen to this entity alone

  // Evaluates the rule only to find out what it reads; nobody is told and every error is swallowed.
  void Learn();
  // Before a change, after it, and when everybody has heard of it. Check tells whether the value differs from
  // the one saved. What a change saved stays while others happen within it: whichever notices a difference
  // first tells it.
  void Save(const PropertyChange& change);
  bool Check(Value& oldValue, Value& newValue);
  void Forget(const PropertyChange& change);
  // The entity is gone.
  void Release() { _reads.Release(); }

  friend bool operator<(const RuleValue& a, const RuleValue& b);

 private:
  bool IsHeard() const { return !Listeners.empty() || !Rule.Listeners.empty(); }
  Value Evaluate();

  RuleReads _reads{*this};
  Value _saved;
  const PropertyChange* _savedFor = nullptr;
  const int _serial;  // rules of one name run in the order in which they came
};

}  // namespace kelpo
