#pragma once

#include <functional>
#include <utility>

#include "reactive/ReactiveObject.h"

namespace kelpo {

// What a widget can make a view model do; the event that it is bound to may bring a value:
//
//     Command BackClickHandler{this, "BackClickHandler", [this] { Model->Dispose(); }};
//     Command AxisHandler{this, "AxisHandler", [this](Vector2 axis) { Model->MoveStickAxis = axis; }};
class Command final : public ReactiveProperty {
 public:
  Command(ReactiveObject* owner, const char* name, std::function<void()> run)
      : ReactiveProperty(owner, name), _run([run = std::move(run)](const Value&) { run(); }) {}
  template <typename T>
  Command(ReactiveObject* owner, const char* name, std::function<void(T)> run)
      : ReactiveProperty(owner, name),
        _run([run = std::move(run)](const Value& value) { run(value.As<T>()); }) {}

  void operator()(const Value& argument = {}) const { _run(argument); }

  Value GetValue() const override { return {}; }
  void SetValue(const Value& value) override { _run(value); }

 private:
  void Send(const RxObserver&) const override {}
  std::function<void(const Value&)> _run;
};

}  // namespace kelpo
