#pragma once

#include <array>
#include <memory>
#include <unordered_map>
#include <vector>

#include "entities/Events.h"
#include "entities/NetEventLog.h"
#include "entities/Subscription.h"

namespace kelpo {

class Container;
class Domain;
class IListener;
class Metatype;

// Delivers the events of one match world to their listeners, and holds the log of changes for the other side.
class Dispatcher {
 public:
  explicit Dispatcher(const LoopProvider& loop) : Log(loop) {}
  Dispatcher(const Dispatcher&) = delete;
  Dispatcher& operator=(const Dispatcher&) = delete;

  NetEventLog Log;
  bool SilentMode = false;  // true: no listener is called, and nothing is logged for the other side

  // Calls the listeners of this entity first, then those of all entities of its class. A listener that is
  // added during an event isn't called for it.
  void Dispatch(const RuleEvent& event);
  void Dispatch(const LifetimeEvent& event);

  // Calls the listener's `Rules` function, which subscribes it. A rule subscription without a target is for
  // every entity of the class.
  void AddListener(IListener& listener, Entity& entity, Container& container, Domain& domain);
  void Subscribe(const Rule& rule, Entity* target, std::unique_ptr<Subscription> subscription,
                 const Domain& domain);
  void Subscribe(LifetimeEventType type, bool (*accepts)(const Entity&),
                 std::unique_ptr<Subscription> subscription);
  void SubscribeToLife(Entity& target, std::unique_ptr<Subscription> subscription);

  // Prepares a new entity for the rules that have listeners for all entities of its class.
  void PrepareRules(Node& node);
  // Removes all subscriptions of an entity, and those of others to it.
  void RemoveSubscriptionsOf(Node& node);
  // Deletes the subscriptions removed since the last call. Called once a frame, outside of all events.
  void CleanSubscriptions();

  int NextRuleSerial() { return ++_lastRuleSerial; }

 private:
  friend class PropertyChange;

  struct LifetimeListeners {
    LifetimeEventType Type;
    bool (*Accepts)(const Entity&);
    Subscriptions Listeners;
  };
  // The lifetime listeners for the entities of one class.
  struct ClassListeners {
    const Entity* Sample;                                  // one of these entities
    std::array<std::vector<LifetimeListeners*>, 5> Lists;  // by LifetimeEventType
  };

  void Deliver(const Subscriptions& listeners, const Event& event);
  WorldRule& RuleOf(const Rule& rule);
  const ClassListeners& ClassListenersOf(const Entity& entity);
  void Release(const Subscriptions& listeners);
  void Remove(Subscription& subscription);

  std::unordered_map<const Rule*, std::unique_ptr<WorldRule>> _rules;
  std::vector<WorldRule*> _followedRules;  // those with listeners for all entities of a class
  std::unordered_map<const Metatype*, std::vector<WorldRule*>> _followedByType;

  std::vector<std::unique_ptr<LifetimeListeners>> _lifetimeListeners;
  std::unordered_map<const Metatype*, ClassListeners> _classListeners;

  std::vector<Subscription*> _removed;
  std::vector<RuleValue*> _rulesToCheck;  // a stack: one section for each property change in progress
  int _depth = 0;                         // events in progress
  int _lastRuleSerial = 0;
};

}  // namespace kelpo
