#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "entities/Metatype.h"
#include "entities/RuleValue.h"

namespace kelpo {

class Container;
class Dispatcher;
class Domain;
class NetPlayer;
class Node;
class Rule;
class Subscription;

enum class NodeState {
  Idling,   // being created
  Managed,  // found by searches for entities of a class
  Leaving,  // being destroyed, and no longer found
  Destroyed,
};

// One end of a link between two entities: the other entity, and the joint id of the property or collection
// item that holds the link. Properties have ids from 0, items in collections from -2 downward.
struct Relation {
  int JointId;
  class Node* Node;

  friend bool operator==(const Relation&, const Relation&) = default;
};

// The world's data about one entity: its id, its participant and owner, and its links to other entities.
class alignas(64) Node {
 public:
  Node(class Entity& entity, int id, class NetPlayer& netPlayer, class Domain& domain,
       class Container& container, class Dispatcher& dispatcher);
  ~Node();

  // What each change of a property reads comes first, and fills one cache line: hardly any node is in the
  // processor's cache when its match has a tick.
  class Dispatcher* const Dispatcher;
  class Domain* const Domain;
  class NetPlayer* const NetPlayer;
  const class Metatype* const Metatype;
  NodeState State = NodeState::Idling;
  bool IsBeingDestroyed = false;
  // While true, assigning a property only writes the value: links, rules and the other side aren't updated.
  bool SourceChangedDisabled = false;

 private:
  std::vector<std::vector<RuleValue*>> _readers;  // by index of the joint; empty if there are none

 public:
  class Entity* const Entity;
  class Container* const Container;
  const int Id;                // unique among the entities of the NetPlayer
  const char* Name = nullptr;  // for a sub-entity: the name of the property that holds it
  int DynamicJointUk = -1;     // the last joint id given to an item

  Node* Owner = nullptr;
  bool IsOwning = false;                    // of a collection: it also owns its items
  std::vector<Relation> AffectedCompounds;  // the entities that hold this one
  std::vector<Relation> Sources;            // the entities that this one holds
  std::vector<Node*> SubEntities;

  bool IsValid() const { return State != NodeState::Destroyed; }
  // True if the entity belongs to another participant than the one that this world runs for.
  bool IsNetEntity() const;
  // True if this side owns or controls the entity: only then it sends its changes to the other side.
  bool CanSendNetEvents() const;

  void SetOwnership(Node* owner, bool isOwning);
  // Record that this entity holds another one, or no longer does. `property` is null for a collection's item.
  void AttachSource(int jointId, const PropertyJoint* property, Node& held);
  void DetachSource(int jointId, const PropertyJoint* property, Node& held);
  // Assigns another entity to the property or item with this joint id.
  void SetHeld(int jointId, class Entity* entity);
  void AddDestroyListener(Node& node);
  void RemoveDestroyListener(Node& node);

  // The rules that read this property when they were last evaluated, in the order in which they run.
  const std::vector<RuleValue*>& ReadersOf(const PropertyJoint& joint) const;
  void AddReader(const PropertyJoint& joint, RuleValue& rule);
  void RemoveReader(const PropertyJoint& joint, RuleValue& rule);
  // The rules that read a property that holds this entity.
  std::vector<RuleValue*> AllAffectedRules() const;
  // The value of a rule for this entity; created by the first call.
  RuleValue& ValueOf(WorldRule& rule);

  std::span<const std::unique_ptr<RuleValue>> Rules() const { return _rules; }

  std::vector<Subscription*> ListensTo;  // the subscriptions of this entity
  Subscriptions LifeListeners;           // subscriptions to its own lifetime events

  // Steps in which the entity ends, called by the container.
  void NotifyDestroyListeners();
  void Unlink();

  std::string ToString() const;

 private:
  std::vector<Node*> _destroyListeners;
  std::vector<std::unique_ptr<RuleValue>> _rules;
};

}  // namespace kelpo
