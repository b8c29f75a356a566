#include "entities/Dispatcher.h"

#include <algorithm>

#include "entities/Domain.h"
#include "entities/ListenerContext.h"
#include "entities/Node.h"
#include "entities/Rule.h"

namespace kelpo {
namespace {

struct Depth {
  explicit Depth(int& depth) : _depth(++depth) {}
  ~Depth() { --_depth; }
  int& _depth;
};

}  // namespace

void Dispatcher::Dispatch(const RuleEvent& event) {
  Deliver(event.Rule.Listeners, event);
  Deliver(event.Rule.Rule.Listeners, event);
}

void Dispatcher::Dispatch(const LifetimeEvent& event) {
  Deliver(event.Sender.Node->LifeListeners, event);
  // During events, the lists of a class only grow, so it is safe to iterate by index.
  const std::vector<LifetimeListeners*>& lists =
      ClassListenersOf(event.Sender).Lists[std::size_t(event.EventType)];
  for (std::size_t i = 0, count = lists.size(); i < count; ++i) Deliver(lists[i]->Listeners, event);
}

void Dispatcher::Deliver(const Subscriptions& listeners, const Event& event) {
  if (listeners.empty() || SilentMode) return;
  const Depth depth(_depth);
  for (std::size_t i = 0, count = listeners.size(); i < count; ++i) {
    const Subscription& subscription = *listeners[i];
    if (subscription.Removed || subscription.Kind != event.Kind) continue;
    const Node* listener = subscription.Listener.Node;
    if (!listener->IsValid() || listener->IsNetEntity()) continue;
    subscription.Call(event);
  }
}

void Dispatcher::AddListener(IListener& listener, Entity& entity, Container& container, Domain& domain) {
  ListenerContext context(entity, *this, container, domain);
  listener.Rules(context);
}

void Dispatcher::Subscribe(const Rule& rule, Entity* target, std::unique_ptr<Subscription> subscription,
                           const Domain& domain) {
  WorldRule& worldRule = RuleOf(rule);
  subscription->Listener.Node->ListensTo.push_back(subscription.get());
  if (target != nullptr) {
    RuleValue& value = target->Node->ValueOf(worldRule);
    subscription->ContainingList = &value.Listeners;
    value.Listeners.push_back(std::move(subscription));
    value.UpdateReads();
    return;
  }

  const bool isFirst = worldRule.Listeners.empty();
  subscription->ContainingList = &worldRule.Listeners;
  worldRule.Listeners.push_back(std::move(subscription));
  if (!isFirst) return;
  if (std::ranges::find(_followedRules, &worldRule) == _followedRules.end()) {
    _followedRules.push_back(&worldRule);
    _followedByType.clear();
  }
  for (Node* node : domain.Nodes()) {
    if (node->IsValid() && rule.Accepts(*node->Entity)) node->ValueOf(worldRule).UpdateReads();
  }
}

void Dispatcher::Subscribe(LifetimeEventType type, bool (*accepts)(const Entity&),
                           std::unique_ptr<Subscription> subscription) {
  const auto isSame = [&](const auto& list) { return list->Type == type && list->Accepts == accepts; };
  auto found = std::ranges::find_if(_lifetimeListeners, isSame);
  if (found == _lifetimeListeners.end()) {
    _lifetimeListeners.push_back(std::make_unique<LifetimeListeners>(LifetimeListeners{type, accepts, {}}));
    found = std::prev(_lifetimeListeners.end());
    for (auto& [metatype, listeners] : _classListeners) {
      if (accepts(*listeners.Sample)) listeners.Lists[std::size_t(type)].push_back(found->get());
    }
  }
  subscription->Listener.Node->ListensTo.push_back(subscription.get());
  subscription->ContainingList = &(*found)->Listeners;
  (*found)->Listeners.push_back(std::move(subscription));
}

void Dispatcher::SubscribeToLife(Entity& target, std::unique_ptr<Subscription> subscription) {
  subscription->Listener.Node->ListensTo.push_back(subscription.get());
  subscription->ContainingList = &target.Node->LifeListeners;
  target.Node->LifeListeners.push_back(std::move(subscription));
}

void Dispatcher::PrepareRules(Node& node) {
  if (_followedRules.empty()) return;
  const auto [found, isNew] = _followedByType.try_emplace(node.Metatype);
  if (isNew) {
    std::ranges::copy_if(_followedRules, std::back_inserter(found->second),
                         [&](const WorldRule* rule) { return rule->Rule.Accepts(*node.Entity); });
  }
  for (WorldRule* rule : found->second) node.ValueOf(*rule).UpdateReads();
}

void Dispatcher::RemoveSubscriptionsOf(Node& node) {
  for (Subscription* subscription : node.ListensTo) Remove(*subscription);
  node.ListensTo.clear();
  Release(node.LifeListeners);
  for (const auto& rule : node.Rules()) {
    Release(rule->Listeners);
    rule->Release();
  }
}

void Dispatcher::Release(const Subscriptions& listeners) {
  for (const auto& subscription : listeners) {
    std::erase(subscription->Listener.Node->ListensTo, subscription.get());
    Remove(*subscription);
  }
}

void Dispatcher::Remove(Subscription& subscription) {
  if (subscription.Removed) return;
  subscription.Removed = true;
  _removed.push_back(&subscription);
}

void Dispatcher::CleanSubscriptions() {
  if (_depth > 0) return;
  for (Subscription* subscription : _removed) {
    std::erase_if(*subscription->ContainingList,
                  [&](const auto& other) { return other.get() == subscription; });
  }
  _removed.clear();
}

WorldRule& Dispatcher::RuleOf(const Rule& rule) {
  std::unique_ptr<WorldRule>& found = _rules[&rule];
  if (found == nullptr) found.reset(new WorldRule{rule, {}});
  return *found;
}

const Dispatcher::ClassListeners& Dispatcher::ClassListenersOf(const Entity& entity) {
  const auto [found, isNew] = _classListeners.try_emplace(entity.Node->Metatype);
  ClassListeners& listeners = found->second;
  if (isNew) {
    listeners.Sample = &entity;
    for (const auto& list : _lifetimeListeners) {
      if (list->Accepts(entity)) listeners.Lists[std::size_t(list->Type)].push_back(list.get());
    }
  }
  return listeners;
}

}  // namespace kelpo
