#pragma once

#include "entities/Property.h"

namespace kelpo {

// An event of an entity. Each call is reported once, to the rules that read the signal and to the other side:
//
//     Signal<float> Hurt{this, "Hurt", 1012};
//
// The number is the signal's id in messages. A signal that a rule returns counts as read by the rule.
class SignalBase : public PropertyBase {
 public:
  SignalBase(const SignalBase& other) : PropertyBase(), _origin(other._origin) { _origin->RecordRead(); }
  SignalBase& operator=(const SignalBase&) = delete;

  // The signal in the entity, also if this is a copy of it.
  const SignalBase* Origin() const { return _origin; }

  // Calls the signal. Also used for a call from the other side, whose arguments must have been checked.
  void CallWith(const Value& arguments) const;

 protected:
  SignalBase(Entity* owner, const char* name, int id, const PropertyType& type)
      : PropertyBase(owner, name, PropertyFlags::None, id, type), _origin(this) {}

  static bool IsNoneOr(const TypeDescriptor& type, const Value& value);
  static constexpr PropertyType TypeWith(bool (*accepts)(const Value&)) {
    return {PropertyKind::Signal, &TypeOf<SignalBase>(), &Read, &Write, nullptr, accepts};
  }

 private:
  static Value Read(const PropertyBase& property) {
    return Value(static_cast<const SignalBase*>(static_cast<const SignalBase&>(property)._origin));
  }
  static void Write(PropertyBase&, const Value&) {}  // signals can't be assigned

  const SignalBase* _origin;  // this, or for a copy the signal in the entity
};

template <typename TArgs = void>
class Signal : public SignalBase {
 public:
  using Arguments = TArgs;

  Signal(Entity* owner, const char* name, int id = 0) : SignalBase(owner, name, id, Type) {}

  void Call(const TArgs& arguments) const {
    if constexpr (std::is_pointer_v<TArgs>) {
      CallWith(Value(ToEntity(arguments)));  // entities are always passed as `Entity*`
    } else {
      CallWith(Value(arguments));
    }
  }
  static TArgs ArgumentsIn(const Value& value) {
    if constexpr (std::is_pointer_v<TArgs>) {
      return value.IsEmpty() ? nullptr : FromEntity<std::remove_pointer_t<TArgs>>(value.As<Entity*>());
    } else {
      return value.As<TArgs>();
    }
  }

 private:
  static bool Accepts(const Value& value) {
    if constexpr (std::is_pointer_v<TArgs>) {
      return IsNoneOr(TypeOf<std::remove_pointer_t<TArgs>>(), value);
    } else {
      return value.Is<TArgs>();
    }
  }
  static constexpr PropertyType Type = TypeWith(&Accepts);
};

template <>
class Signal<void> : public SignalBase {
 public:
  using Arguments = void;

  Signal(Entity* owner, const char* name, int id = 0) : SignalBase(owner, name, id, Type) {}

  void Call() const { CallWith(Value()); }

 private:
  static constexpr PropertyType Type = TypeWith([](const Value& value) { return value.IsEmpty(); });
};

}  // namespace kelpo
