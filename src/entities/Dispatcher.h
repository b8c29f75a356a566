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

// Brings every event of one match world to those who listen, and keeps the log of what the other side must
// be told.
class Dispatcher {
 public:
  explicit Dispatcher(const LoopProvider& loop) : Log(loop) {}
  Dispatcher(const Dispatcher&) = delete;
  Dispatcher& operator=(const Dispatcher&) = delete;

  NetEventLog Log;
  bool SilentMode = false;  // nobody is told of anything meanwhile, neither here nor on the other side

  // Those who listen to the rule's own entity come before those who listen to all of its class. A listener
  // that joins while an event is under way waits for the next one.
  void Dispatch(const RuleEvent& event);
  void Dispatch(const LifetimeEvent& event);

  // Runs the listener's rules, once. Rule subscriptions without a target are for every entity of the class.
  void AddListener(IListener& listener, Entity& entity, Container& container, Domain& domain);
  void Subscribe(const Rule& rule, Entity* target, std::unique_ptr<Subscription> subscription,
                 const Domain& domain);
  void Subscribe(LifetimeEventType type, bool (*accepts)(const Entity&),
                 std::unique_ptr<Subscription> subscription);
  void SubscribeToLife(Entity& target, std::unique_ptr<Subscription> subscription);

  // A new entity gets the rules that somebody follows on all of its class.
  void Welcome(Node& node);
  // An entity goes: it is told of nothing any more, and nobody of it.
  void Silence(Node& node);
  // Takes out what was removed since the last time. Once a frame, outside of every event.
  void CleanSubscriptions();

  int NextRuleSerial() { return ++_lastRuleSerial; }

 private:
  friend class PropertyChange;

  struct LifetimeListeners {
    LifetimeEventType Type;
    bool (*Accepts)(const Entity&);
    Subscriptions Listeners;
  };
  // Who hears of the entities of one class, by the step of their life.
  struct LifetimeAudience {
    const Entity* Sample;
    std::array<std::vector<LifetimeListeners*>, 5> Lists;
  };

  void Deliver(const Subscriptions& listeners, const Event& event);
  WorldRule& RuleOf(const Rule& rule);
  const LifetimeAudience& AudienceOf(const Entity& entity);
  void Release(const Subscriptions& listeners);
  void Remove(Subscription& subscription);

  std::unordered_map<const Rule*, std::unique_ptr<WorldRule>> _rules;
  std::vector<WorldRule*> _followedRules;  // somebody follows them on every entity of their class
  std::unordered_map<const Metatype*, std::vector<WorldRule*>> _followedByType;

  std::vector<std::unique_ptr<LifetimeListeners>> _lifetimeListeners;
  std::unordered_map<const Metatype*, LifetimeAudience> _lifetimeAudiences;

  std::vector<Subscription*> _removed;
  std::vector<RuleValue*> _rulesToCheck;  // a stack: one stretch for each property change under way
  int _depth = 0;                         // events under way
  int _lastRuleSerial = 0;
};

}  // namespace kelpo
