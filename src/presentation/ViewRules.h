#pragma once

#include <exception>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>

#include "entities/ListenerContext.h"
#include "reactive/Reactive.h"

namespace kelpo {

void LogFailureOf(const Entity& shown, const std::exception& error);

// Runs `work` for a view, or for another entity that shows or plays something of a match. An exception is
// logged, so that the match goes on. Returns false if there was one.
template <typename TWork>
bool Try(const Entity& shown, TWork work) {
  try {
    work();
    return true;
  } catch (const std::exception& error) {
    LogFailureOf(shown, error);
    return false;
  }
}

// The rules of a view, or of another entity that shows a `Model`. Each line has a rule's number, a getter for
// what it watches, and the action:
//
//     const ViewRules rules(*this, context);
//     rules(8, [](const Player& it) { return it.IsDead; }).Do(&PlayerView::ShowLife);
//
// The getter takes either the model or the view itself. While the view has no model, a getter of the model
// gives the default value. For a value, the action is called now and after each change; for a signal, at each
// call; for a collection, with each item that comes or goes.
template <typename TView>
class ViewRules {
 public:
  ViewRules(TView& view, ListenerContext& context) : _view(view), _context(context) {
    if constexpr (requires { view.OnModelDestroyed(); }) {
      context.For<typename TView::ModelType>()
          .When(LifetimeEventType::OnDestroyed)
          .Do([&view](const auto& gone) {
            if (view.Model() == &gone) Try(view, [&] { view.OnModelDestroyed(); });
          });
    }
  }

  template <typename TGetter>
  auto operator()(int number, TGetter) const {
    constexpr auto get = [](const TView& view) {
      if constexpr (std::is_invocable_v<TGetter, const TView&>) {
        return TGetter{}(view);
      } else {
        return TGetter{}(*view.Model);
      }
    };
    auto subscription = _context.For(&_view).On(get).OfRuleName(
        "Rule_" + std::string(TypeOf<TView>().Name()) + "_" + std::to_string(number));
    return Watched<std::invoke_result_t<decltype(get), const TView&>>{_view, std::move(subscription)};
  }

 private:
  template <typename TResult>
  struct Watched {
    TView& View;
    ValueSubscriptionBuilder<TView, TResult> Subscription;

    // `action` is a member function of the view or any other function, with or without a parameter for the
    // value.
    template <typename TAction>
    void Do(TAction action) {
      const auto call = [view = &View, action](const auto&... value) {
        Try(*view, [&] {
          if constexpr (std::is_invocable_v<TAction, TView&, decltype(value)...>) {
            std::invoke(action, *view, value...);
          } else if constexpr (std::is_invocable_v<TAction, TView&>) {
            std::invoke(action, *view);
          } else if constexpr (std::is_invocable_v<TAction>) {
            action();
          } else {
            action(value...);
          }
        });
      };
      if constexpr (std::derived_from<TResult, SignalBase>) {
        Subscription.Called(call);
      } else if constexpr (std::is_convertible_v<typename PlainOf<TResult>::Type,
                                                 const PrimitiveCollection*>) {
        Subscription.BindCollection(call);
      } else {
        Subscription.BindToValue(call);
      }
    }

    // Keeps `value` equal to the watched one. The view must keep `value` alive.
    template <typename T>
    void Into(Reactive<T>& value) {
      Do([&value](const typename PlainOf<TResult>::Type& now) { value = static_cast<T>(now); });
    }
  };

  TView& _view;
  ListenerContext& _context;
};

}  // namespace kelpo
