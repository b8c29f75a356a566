#pragma once

#include <functional>
#include <stdexcept>
#include <tuple>
#include <utility>

#include "foundation/Equality.h"
#include "foundation/Link.h"
#include "reactive/ReactiveObject.h"

namespace kelpo {

// How a class declares reactive properties:
//
//     class ClockModel : public ReactiveObject {
//      public:
//       Reactive<int> SecondsLeft{this, "SecondsLeft", 90};
//       Computed<bool> IsHurry{this, "IsHurry", [this] { return SecondsLeft < 10; }};
//     };
//
// and how others use them:
//
//     model->SecondsLeft = 30;
//     When(model->SecondsLeft).Subscribe([this](int seconds) { ... }).AddTo(_subscriptions);

template <typename T>
class ReactiveOf : public ReactiveProperty {
 public:
  T operator()() const { return Get(); }
  Value GetValue() const override { return Value(Get()); }

 protected:
  using ReactiveProperty::ReactiveProperty;

 private:
  virtual T Get() const = 0;
  void Send(const RxObserver& observer) const override {
    const T value = Get();
    observer.OnNext(&value);
  }
};

// A stored value. Assigning an equal one (see ExactEqual) changes nothing and notifies nobody. Read it like a
// value, or as `SecondsLeft()` where C++ needs to see the plain type.
template <typename T>
class Reactive final : public ReactiveOf<T> {
 public:
  Reactive(ReactiveObject* owner, const char* name, T value = T())
      : ReactiveOf<T>(owner, name), _value(std::move(value)) {}

  const T& operator()() const {
    this->RecordRead();
    return _value;
  }
  operator const T&() const { return (*this)(); }  // NOLINT
  // A member of the value, or of the object that it points to. Throws NullReference if that is null.
  auto operator->() const {
    if constexpr (requires(const T& value) { value.get(); }) {
      return Checked((*this)().get());
    } else {
      return &(*this)();
    }
  }

  // Returns true if the value has changed. Handlers run before it returns, and may destroy the owner.
  bool Set(T value) {
    if (ExactEqual(_value, value)) return false;
    _value = std::move(value);
    this->Report();
    return true;
  }
  void operator=(T value) { Set(std::move(value)); }
  void operator=(const Reactive& other) { Set(other._value); }
  void SetValue(const Value& value) override { Set(value.As<T>()); }

 private:
  T Get() const override { return (*this)(); }

  T _value;
};

// A value that is computed from other properties whenever it is read. Its observers are notified when one of
// the properties that it read last time changes. If the getter follows a null link, the value is T().
template <typename T>
class Computed final : public ReactiveOf<T> {
 public:
  Computed(ReactiveObject* owner, const char* name, std::function<T()> getter)
      : ReactiveOf<T>(owner, name), _getter(std::move(getter)) {}

  operator T() const { return Get(); }  // NOLINT
  void SetValue(const Value&) override { throw std::logic_error("The property can't be written."); }

 private:
  T Get() const override {
    this->RecordRead();
    const ReactiveReads::Recording recording(_reads);
    _knowsReads = true;
    try {
      return _getter();
    } catch (const NullReference&) {
      return T();
    }
  }

  // If a property has changed since the value was last computed, the value may now depend on others. Computes
  // it to learn them. Ignores errors: the value may not be available yet.
  void OnWatched() const override {
    if (_knowsReads) return;
    try {
      Get();
    } catch (const std::exception&) {
    }
  }

  std::function<T()> _getter;
  mutable bool _knowsReads = false;
  mutable ReactiveReads _reads{[this] {
    _knowsReads = false;
    this->Report();
  }};
};

// The value after each change from now on.
template <typename T>
Observable<T> When(const ReactiveOf<T>& property) {
  return Observable<T>(property.Changes());
}

// The value as it is now, and after each change.
template <typename T>
Observable<T> Follow(const ReactiveOf<T>& property) {
  return When(property).StartWith(property());
}

// The first new values of all these properties, once each has changed; then the second ones, and so on.
template <typename... T>
Observable<std::tuple<T...>> WhenAll(const ReactiveOf<T>&... properties) {
  return Zip(When(properties)...);
}

// The values of all these properties as they are now, and after each change of any of them.
template <typename... T>
Observable<std::tuple<T...>> FollowAny(const ReactiveOf<T>&... properties) {
  return CombineLatest(Follow(properties)...);
}

// The same without the current values.
template <typename... T>
Observable<std::tuple<T...>> WhenAny(const ReactiveOf<T>&... properties) {
  return FollowAny(properties...).Skip(1);
}

}  // namespace kelpo
