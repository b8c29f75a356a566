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

enum class NodeState { Idling, Managed, Leaving, Destroyed };

// One end of a link between two entities: the other one, and the joint of the holder where the link stands.
// Joints of properties have ids from 0, those of items in collections from -2 downward.
struct Relation {
  int JointId;
  class Node* Node;

  friend bool operator==(const Relation&, const Relation&) = default;
};

// The world's record of one entity: its number, whom it belongs to, what holds it and what it holds.
class Node {
 public:
  Node(class Entity& entity, int id, class NetPlayer& netPlayer, class Domain& domain,
       class Container& container, class Dispatcher& dispatcher);
  ~Node();

  class Entity* const Entity;
  class Container* const Container;
  class Dispatcher* const Dispatcher;
  class Domain* const Domain;
  class NetPlayer* const NetPlayer;
  const class Metatype* const Metatype;
  const int Id;                // unique within the net player
  const char* Name = nullptr;  // a sub-entity is called like the property that holds it
  NodeState State = NodeState::Idling;
  bool IsBeingDestroyed = false;
  int DynamicJointUk = -1;  // the last joint id given to an item

  Node* Owner = nullptr;
  bool IsOwning = false;                    // also owns what it holds as items
  std::vector<Relation> AffectedCompounds;  // who holds this entity
  std::vector<Relation> Sources;            // what this entity holds
  std::vector<Node*> SubEntities;

  bool IsValid() const { return State != NodeState::Destroyed; }
  // Belongs to another participant than the one this world runs for.
  bool IsNetEntity() const;
  // Only who owns or steers an entity reports its changes to the other side.
  bool CanSendNetEvents() const;

  void SetOwnership(Node* owner, bool isOwning);
  // `property` is null where the joint is an item's.
  void AttachSource(int jointId, const PropertyJoint* property, Node& held);
  void DetachSource(int jointId, const PropertyJoint* property, Node& held);
  // Puts another entity where this one holds something.
  void SetHeld(int jointId, class Entity* entity);
  void AddDestroyListener(Node& node);
  void RemoveDestroyListener(Node& node);

  // The rules that read a property of this entity when they were last evaluated, in the order in which
  // they run.
  const std::vector<RuleValue*>& ReadersOf(const PropertyJoint& joint) const;
  void AddReader(const PropertyJoint& joint, RuleValue& rule);
  void RemoveReader(const PropertyJoint& joint, RuleValue& rule);
  // The rules that read a property in which this entity is held.
  std::vector<RuleValue*> AllAffectedRules() const;
  // This entity's own value of a rule, made when somebody first listens.
  RuleValue& ValueOf(WorldRule& rule);

  std::span<const std::unique_ptr<RuleValue>> Rules() const { return _rules; }

  std::vector<Subscription*> ListensTo;  // what this entity subscribed to
  Subscriptions LifeListeners;           // who is told of the steps of its own life

  // Steps of the entity's end; the container takes them.
  void TellDestroyListeners();
  void Unlink();

  std::string ToString() const;

 private:
  std::vector<Node*> _destroyListeners;
  std::vector<std::vector<RuleValue*>> _readers;  // by joint; empty while nothing reads this entity
  std::vector<std::unique_ptr<RuleValue>> _rules;
};

}  // namespace kelpo
