#pragma once

#include <functional>
#include <stdexcept>
#include <tuple>
#include <utility>

#include "foundation/Equality.h"
#include "foundation/Link.h"
#include "reactive/ReactiveObject.h"

namespace kelpo {

// The properties of reactive objects, as their author writes them:
//
//     class ClockModel : public ReactiveObject {
//      public:
//       Reactive<int> SecondsLeft{this, "SecondsLeft", 90};
//       Computed<bool> IsHurry{this, "IsHurry", [this] { return SecondsLeft < 10; }};
//     };
//
// and as others use them:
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

// A stored value. Assigning an equal one (exactly equal, and NaN equals NaN) changes nothing and tells
// nobody. Read it like a value, or as `SecondsLeft()` where C++ needs to see the plain type.
template <typename T>
class Reactive final : public ReactiveOf<T> {
 public:
  Reactive(ReactiveObject* owner, const char* name, T value = T())
      : ReactiveOf<T>(owner, name), _value(std::move(value)) {}

  const T& operator()() const {
    this->NoteRead();
    return _value;
  }
  operator const T&() const { return (*this)(); }  // NOLINT
  // Of what it points to, which is an error that can be caught when that is nothing.
  auto operator->() const {
    if constexpr (requires(const T& value) { value.get(); }) {
      return Checked((*this)().get());
    } else {
      return &(*this)();
    }
  }

  // True when that was a change. Handlers run before it returns, and may destroy the owner.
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

// A value made from others whenever it is read. It changes whenever one of those does that it read last.
// Where it follows a link that leads nowhere it is the default value.
template <typename T>
class Computed final : public ReactiveOf<T> {
 public:
  Computed(ReactiveObject* owner, const char* name, std::function<T()> getter)
      : ReactiveOf<T>(owner, name), _getter(std::move(getter)) {}

  operator T() const { return Get(); }  // NOLINT
  void SetValue(const Value&) override { throw std::logic_error("The property can't be written."); }

 private:
  T Get() const override {
    this->NoteRead();
    const ReactiveReads::Noting noting(_reads);
    try {
      return _getter();
    } catch (const NullReference&) {
      return T();
    }
  }

  // Worked out once, to learn what it reads. It may not be possible yet.
  void OnWatched() const override {
    try {
      Get();
    } catch (const std::exception&) {
    }
  }

  std::function<T()> _getter;
  mutable ReactiveReads _reads{[this] { this->Report(); }};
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

// The values of all these properties, each time that every one of them has changed once more.
template <typename... T>
Observable<std::tuple<T...>> WhenAll(const ReactiveOf<T>&... properties) {
  return Zip(When(properties)...);
}

// The values of all these properties as they are now, and after each change of any of them.
template <typename... T>
Observable<std::tuple<T...>> FollowAny(const ReactiveOf<T>&... properties) {
  return CombineLatest(Follow(properties)...);
}

// The same without the present values.
template <typename... T>
Observable<std::tuple<T...>> WhenAny(const ReactiveOf<T>&... properties) {
  return FollowAny(properties...).Skip(1);
}

}  // namespace kelpo
