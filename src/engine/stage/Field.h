#pragma once

#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/stage/TemplateValue.h"
#include "foundation/Equality.h"
#include "foundation/Value.h"

namespace kelpo {

class Component;

// A named member of a component, which templates and bindings find by its name. Declaring it in the class is
// all that's needed:
//
//     // A bar that shows how full something is.
//     class FillBar final : public Component {
//      public:
//       Field<float> Amount{this, "Amount", 1, &FillBar::Show};
//       Field<Handle<RectTransform>> Filler{this, "Filler"};
//       ComponentEvent<> Filled{this, "Filled"};
//
//      private:
//       void OnWake() override { Show(); }
//       void Show();
//     };
class ComponentMember {
 public:
  ComponentMember(const ComponentMember&) = delete;
  ComponentMember& operator=(const ComponentMember&) = delete;

  // For copying a component: first CopyFrom takes over the value, then FollowCopies redirects its handles
  // into the copied tree.
  virtual void CopyFrom(const ComponentMember&) {}
  virtual void FollowCopies() {}

 protected:
  ComponentMember(Component* owner, const char* name, void (Component::*changed)() = nullptr);
  virtual ~ComponentMember() = default;

  Component* Owner() const {
    return reinterpret_cast<Component*>(reinterpret_cast<std::uintptr_t>(this) - _offset);
  }
  void NotifyChange() {
    if (_isWatched) CallChanged();
  }

 private:
  void CallChanged();

  std::uint16_t _offset;  // from the component to this
  bool _isWatched;
};

// A value of a component, for users that know only its name, such as templates and bindings.
class AnyField : public ComponentMember {
 public:
  virtual const std::type_info& Type() const = 0;
  virtual Value GetValue() const = 0;
  virtual void SetValue(const Value& value) = 0;  // throws InvalidCast for a value of another type

  // Sets the value from a template, without a change callback. Returns false if the field stores nothing.
  virtual bool Read(const TemplateValue&) { return false; }

 protected:
  using ComponentMember::ComponentMember;
};

// A value that the component stores: templates set it and copies take it over. `changed` is called after each
// change, but not while the component is being created: OnWake finds the initial values.
template <typename T>
class Field final : public AnyField {
 public:
  template <typename Owner>
  Field(Owner* owner, const char* name, std::type_identity_t<T> value = {},
        std::type_identity_t<void (Owner::*)()> changed = nullptr)
      : AnyField(owner, name, static_cast<void (Component::*)()>(changed)), _value(std::move(value)) {}

  const T& operator()() const { return _value; }  // where C++ needs to see the plain type
  operator const T&() const { return _value; }    // NOLINT: reads as the value itself
  decltype(auto) operator->() const {
    if constexpr (requires(const T& value) { value.operator->(); }) {
      return static_cast<const T&>(_value);
    } else {
      return &_value;
    }
  }
  explicit operator bool() const
    requires std::is_class_v<T>
  {
    return static_cast<bool>(_value);
  }

  Field& operator=(T value) {
    if constexpr (hasEquality<T>) {
      if (ExactEqual(_value, value)) return *this;
    }
    _value = std::move(value);
    NotifyChange();
    return *this;
  }

  Field& operator=(const Field& other) { return *this = other._value; }  // NOLINT: the value only

  // Sets the value without calling `changed`: for the component's own corrections of a new value.
  void Store(T value) { _value = std::move(value); }

  const std::type_info& Type() const override { return typeid(T); }
  Value GetValue() const override { return _value; }
  void SetValue(const Value& value) override { *this = value.As<T>(); }
  bool Read(const TemplateValue& value) override {
    value.Read(_value);
    return true;
  }
  void CopyFrom(const ComponentMember& original) override {
    _value = static_cast<const Field&>(original)._value;
  }
  void FollowCopies() override { kelpo::FollowCopies(_value); }

 private:
  T _value;
};

// A value that the component computes. Without a setter it is read-only, and assigning to it throws.
template <typename T>
class ComputedField final : public AnyField {
 public:
  template <typename Owner>
  ComputedField(Owner* owner, const char* name, std::type_identity_t<T (Owner::*)() const> get,
                std::type_identity_t<void (Owner::*)(T)> set = nullptr)
      : AnyField(owner, name),
        _get(static_cast<T (Component::*)() const>(get)),
        _set(static_cast<void (Component::*)(T)>(set)) {}

  T operator()() const { return (Owner()->*_get)(); }
  operator T() const { return (*this)(); }  // NOLINT: reads as the value itself
  ComputedField& operator=(T value) {
    if (_set == nullptr) throw std::logic_error("This field is read-only.");
    (Owner()->*_set)(std::move(value));
    return *this;
  }

  const std::type_info& Type() const override { return typeid(T); }
  Value GetValue() const override { return (*this)(); }
  void SetValue(const Value& value) override { *this = value.As<T>(); }

 private:
  T (Component::*_get)() const;
  void (Component::*_set)(T);
};

// A function of a component that can be called by name, for example at the end of an animation clip.
class Operation final : public ComponentMember {
 public:
  template <typename Owner>
  Operation(Owner* owner, const char* name, std::type_identity_t<void (Owner::*)()> run)
      : ComponentMember(owner, name, static_cast<void (Component::*)()>(run)) {}

  void operator()() { NotifyChange(); }
};

}  // namespace kelpo
