#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "reactive/ReactiveObject.h"

namespace kelpo {

// A function of a view model that a widget's event can call. The event may pass a value:
//
//     Command BackClickHandler{this, "BackClickHandler", [this] { Model->Dispose(); }};
//     Command AxisHandler{this, "AxisHandler", [this](Vector2 axis) { Model->MoveStickAxis = axis; }};
class Command final : public ReactiveProperty {
 public:
  template <typename Run>
  Command(ReactiveObject* owner, const char* name, Run run)
      : ReactiveProperty(owner, name), _run(TakingValue(std::function(std::move(run)))) {}

  void operator()(const Value& argument = {}) const { _run(argument); }

  Value GetValue() const override { return {}; }
  void SetValue(const Value& value) override { _run(value); }

 private:
  using Run = std::function<void(const Value&)>;

  static Run TakingValue(std::function<void()> run) {
    return [run = std::move(run)](const Value&) { run(); };
  }
  template <typename T>
  static Run TakingValue(std::function<void(T)> run) {
    return [run = std::move(run)](const Value& value) { run(value.As<std::decay_t<T>>()); };
  }

  void Send(const RxObserver&) const override {}

  Run _run;
};

}  // namespace kelpo
