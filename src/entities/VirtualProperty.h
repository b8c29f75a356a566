#pragma once

#include "entities/Property.h"

namespace kelpo {

// A property whose value is the result of a virtual function of its entity, so that a derived class can
// override it. Rules and the other side get this result, also when the property is assigned:
//
//     virtual Vector2 CurrentPosition() const { return Position.Stored(); }
//     VirtualProperty<&Actor::CurrentPosition> Position{this, "Position", Replicated};
template <auto getter>
class VirtualProperty;

template <typename T, typename TOwner, T (TOwner::*getter)() const>
class VirtualProperty<getter> : public PropertyBase {
 public:
  using Plain = T;

  VirtualProperty(Entity* owner, const char* name, PropertyFlags flags = PropertyFlags::None, int id = 0)
      : PropertyBase(owner, name, flags, id, Type) {}
  VirtualProperty(const VirtualProperty& other) : PropertyBase(), _stored(other()) {}

  T operator()() const {
    RecordRead();
    return IsCopy() ? _stored : (static_cast<const TOwner*>(Owner())->*getter)();
  }
  operator T() const { return (*this)(); }  // NOLINT
  const T& Stored() const { return _stored; }

  VirtualProperty& operator=(const T& value) {
    const T old = (*this)();
    if (old == value) return *this;
    Node* const node = OwnerNode();
    if (node == nullptr) {
      _stored = value;
      return *this;
    }
    PropertyChange change(*node, *this);
    _stored = value;
    if (change.IsLogged()) change.Log(Value(old), Value((*this)()));
    change.CheckRules();
    return *this;
  }
  VirtualProperty& operator=(const VirtualProperty& other) { return *this = other(); }

 private:
  static Value Read(const PropertyBase& property) {
    return Value(static_cast<const VirtualProperty&>(property)());
  }
  static void Write(PropertyBase& property, const Value& value) {
    static_cast<VirtualProperty&>(property) = value.IsEmpty() ? T{} : value.As<T>();
  }
  static constexpr PropertyType Type{PropertyKind::Value, &TypeOf<T>(), &Read, &Write};

  T _stored{};
};

}  // namespace kelpo
