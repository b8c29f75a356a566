#pragma once

#include "entities/Property.h"

namespace kelpo {

// Something that happened to an entity, told once to the rules that read the signal and to the other side:
//
//     Signal<float> Hurt{this, "Hurt", 1012};
//
// The number is the signal's id on the wire. A signal that a rule returns counts as read by the rule.
class SignalBase : public PropertyBase {
 public:
  SignalBase(const SignalBase& other) : PropertyBase(), _origin(other._origin) { _origin->NoteRead(); }
  SignalBase& operator=(const SignalBase&) = delete;

  // The signal of the entity, also when asked of a copy.
  const SignalBase* Origin() const { return _origin; }

  // Also how a call that arrived from the other side is repeated here; its arguments have been checked.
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
  static void Write(PropertyBase&, const Value&) {}  // a signal stays the one it is

  const SignalBase* _origin;  // itself, or for a copy the signal of the entity
};

template <typename TArgs = void>
class Signal : public SignalBase {
 public:
  using Arguments = TArgs;

  Signal(Entity* owner, const char* name, int id = 0) : SignalBase(owner, name, id, Type) {}

  void Call(const TArgs& arguments) const {
    if constexpr (std::is_pointer_v<TArgs>) {
      CallWith(Value(ToEntity(arguments)));  // an entity travels as one, whatever the signal calls it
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
