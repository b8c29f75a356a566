#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "entities/Dispatcher.h"
#include "entities/Domain.h"
#include "entities/PrimitiveCollection.h"
#include "entities/Rule.h"

namespace kelpo {

template <typename TEntity>
class TypeSubscriptionBuilder;

// Passed to a listener's `Rules`, which use it to subscribe to changes:
//
//     context.For(this)
//         .On([](const Lamp& lamp) { return lamp.Timer->IsFinished(); })
//         .OfRuleName("Rule_Lamp_1")
//         .WhenTrue([this] { IsLit = false; });
//
// The getter (`On`) is evaluated again whenever one of the properties that it read changes; these
// dependencies are found automatically. It must not capture anything. The action is called within the change.
//
// If one change affects several rules, their names decide which runs first: the part before the number,
// alphabetically, and then the number. So renaming a rule can change how a match goes.
class ListenerContext {
 public:
  ListenerContext(Entity& listener, Dispatcher& dispatcher, Container& container, Domain& domain)
      : Listener(listener), Dispatcher(dispatcher), Container(container), Domain(domain) {}

  // For one entity or, without a target, for every entity of the class.
  template <typename T>
  TypeSubscriptionBuilder<T> For(T* target = nullptr) {
    return {*this, target};
  }

  Entity& Listener;
  class Dispatcher& Dispatcher;
  class Container& Container;
  class Domain& Domain;
};

// Subscribes to a lifetime event of one entity, or of every entity of the class.
template <typename TEntity>
class LifetimeSubscriptionBuilder {
 public:
  LifetimeSubscriptionBuilder(ListenerContext& context, TEntity* target, LifetimeEventType step)
      : _context(context), _target(target), _step(step) {}

  void Do(std::function<void(TEntity&)> action) {
    auto call = [step = _step, action = std::move(action)](const Event& event) {
      if (static_cast<const LifetimeEvent&>(event).EventType == step)
        action(*FromEntity<TEntity>(&event.Sender));
    };
    auto subscription =
        std::make_unique<Subscription>(EventKind::Lifetime, _context.Listener, std::move(call));
    if (_target != nullptr) {
      _context.Dispatcher.SubscribeToLife(*ToEntity(_target), std::move(subscription));
    } else {
      const auto accepts = [](const Entity& entity) {
        return dynamic_cast<const TEntity*>(&entity) != nullptr;
      };
      _context.Dispatcher.Subscribe(_step, accepts, std::move(subscription));
    }
  }

 private:
  ListenerContext& _context;
  TEntity* _target;
  LifetimeEventType _step;
};

// Subscribes to changes of a value.
template <typename TEntity, typename TResult>
class ValueSubscriptionBuilder {
 public:
  using TProp = typename PlainOf<TResult>::Type;
  using Getter = TResult (*)(const TEntity&);

  ValueSubscriptionBuilder(ListenerContext& context, TEntity* target, Getter getter, const Rule& rule)
      : _context(context), _target(target), _getter(getter), _rule(rule) {}

  // Only reports a change if the new value passes the test.
  ValueSubscriptionBuilder& If(std::function<bool(const TProp&)> predicate) {
    return Filter(
        [predicate = std::move(predicate)](const TProp&, const TProp& now) { return predicate(now); });
  }
  ValueSubscriptionBuilder& Increased() {
    return Filter([](const TProp& old, const TProp& now) { return now > old; });
  }
  ValueSubscriptionBuilder& Decreased() {
    return Filter([](const TProp& old, const TProp& now) { return now < old; });
  }
  ValueSubscriptionBuilder& Pressed() { return Increased(); }

  // Calls the action at every change from now on.
  void RunOldNew(std::function<void(const TProp&, const TProp&)> action) {
    Run([action = std::move(action)](TEntity&, const TProp& old, const TProp& now) { action(old, now); });
  }
  void RunNewValue(std::function<void(const TProp&)> action) {
    Run([action = std::move(action)](TEntity&, const TProp&, const TProp& now) { action(now); });
  }
  void RunNewValueFrom(std::function<void(TEntity&, const TProp&)> action) {
    Run([action = std::move(action)](TEntity& entity, const TProp&, const TProp& now) {
      action(entity, now);
    });
  }

  // Calls the action now, if there is a value, and at every change.
  void BindToValue(std::function<void(const TProp&)> action) {
    if (const TProp value = CurrentValue(CurrentEntity()); !IsNone(value)) action(value);
    RunNewValue(std::move(action));
  }
  // For a condition: calls the action now if it is true, and whenever it becomes true.
  void WhenTrue(std::function<void()> action)
    requires std::same_as<TProp, bool>
  {
    BindToValue([action = std::move(action)](bool isTrue) {
      if (isTrue) action();
    });
  }
  // Calls the action now for every entity of the class, also without a value, and at every change.
  void BindToValueFrom(std::function<void(TEntity&, const TProp&)> action) {
    for (TEntity* entity : _context.Domain.template All<TEntity>()) action(*entity, CurrentValue(entity));
    RunNewValueFrom(std::move(action));
  }

  // For a signal: calls the action whenever the signal is called, with its argument.
  template <typename TAction>
  void Called(TAction action)
    requires std::derived_from<TResult, SignalBase>
  {
    Subscribe(EventKind::SignalCalled, [action = std::move(action)](const Event& event) {
      using Arguments = typename TResult::Arguments;
      if constexpr (std::is_void_v<Arguments>) {
        action();
      } else {
        action(TResult::ArgumentsIn(static_cast<const SignalEvent&>(event).Arguments));
      }
    });
  }

  // For a collection: calls the action for every item that is there, then for every change. If another
  // collection is assigned to the property, the old one is reported as cleared, and the new one's items as
  // added. The action must not change this collection, as a change is only sent after all listeners were
  // called: the other side would get both in the wrong order.
  void BindCollection(std::function<void(const CollectionEvent&)> action) {
    Refill(CurrentValue(CurrentEntity()), action);
    RunOldNew([action](const TProp& old, const TProp& now) {
      action({CollectionChange::Cleared, old});
      Refill(now, action);
    });
    Subscribe(EventKind::CollectionChanged, [action, target = _target, getter = _getter](const Event& event) {
      if (target != nullptr && ValueOf(getter, target) != &event.Sender) return;
      action(static_cast<const CollectionChangedEvent&>(event).Change);
    });
  }

 private:
  template <typename TFilter>
  ValueSubscriptionBuilder& Filter(TFilter filter) {
    _filters.push_back(std::move(filter));
    return *this;
  }

  template <typename TAction>
  void Run(TAction action) {
    Subscribe(EventKind::ValueChanged, [action = std::move(action), filters = _filters](const Event& event) {
      const auto& change = static_cast<const ValueChangedEvent&>(event);
      const TProp& old = change.OldValue.template As<TProp>();
      const TProp& now = change.NewValue.template As<TProp>();
      for (const auto& passes : filters) {
        if (!passes(old, now)) return;
      }
      action(static_cast<TEntity&>(change.Subject()), old, now);
    });
  }

  void Subscribe(EventKind kind, Subscription::Action action) {
    _context.Dispatcher.Subscribe(_rule, _target,
                                  std::make_unique<Subscription>(kind, _context.Listener, std::move(action)),
                                  _context.Domain);
  }

  TEntity* CurrentEntity() const {
    if constexpr (std::is_base_of_v<ISingleton, TEntity>) {
      if (_target == nullptr) return _context.Domain.template Get<TEntity>();
    }
    return _target;
  }
  TProp CurrentValue(const TEntity* entity) const { return ValueOf(_getter, entity); }
  static TProp ValueOf(Getter getter, const TEntity* entity) {
    if (entity == nullptr) return {};
    try {
      return PlainOf<TResult>::From(getter(*entity));
    } catch (...) {  // a later change that makes it computable is reported
      return {};
    }
  }
  template <typename T>
  static bool IsNone(const T& value) {
    if constexpr (std::is_pointer_v<T> || requires { value.has_value(); }) {
      return !value;
    } else {
      return false;
    }
  }
  // Reports every item of the collection as added.
  static void Refill(PrimitiveCollection* collection,
                     const std::function<void(const CollectionEvent&)>& action) {
    if (collection == nullptr) return;
    for (const PrimitiveCollection::Entry& entry :
         std::vector(collection->Entries().begin(), collection->Entries().end())) {
      action({CollectionChange::Added, collection, 0, entry.JointId, entry.Item, entry.Key});
    }
  }

  ListenerContext& _context;
  TEntity* _target;
  Getter _getter;
  const Rule& _rule;
  std::vector<std::function<bool(const TProp&, const TProp&)>> _filters;
};

// A value to watch, which first needs a name. The name identifies the rule in every world of the process;
// another getter under the same name is an error.
template <typename TEntity, typename TResult>
class UnnamedValue {
 public:
  using Getter = TResult (*)(const TEntity&);

  UnnamedValue(ListenerContext& context, TEntity* target, Getter getter)
      : _context(context), _target(target), _getter(getter) {}

  ValueSubscriptionBuilder<TEntity, TResult> OfRuleName(std::string_view name) const {
    return {_context, _target, _getter, Rule::Activate(name, _getter)};
  }

 private:
  ListenerContext& _context;
  TEntity* _target;
  Getter _getter;
};

template <typename TEntity>
class TypeSubscriptionBuilder {
 public:
  TypeSubscriptionBuilder(ListenerContext& context, TEntity* target) : _context(context), _target(target) {}

  template <typename TGetter>
  auto On(TGetter getter) {
    using TResult = std::invoke_result_t<TGetter, const TEntity&>;
    TResult (*const function)(const TEntity&) = getter;  // only compiles for a getter without captures
    return UnnamedValue<TEntity, TResult>(_context, _target, function);
  }
  LifetimeSubscriptionBuilder<TEntity> When(LifetimeEventType step) { return {_context, _target, step}; }

 private:
  ListenerContext& _context;
  TEntity* _target;
};

}  // namespace kelpo
