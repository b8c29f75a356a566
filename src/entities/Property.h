#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

#include "entities/Entity.h"
#include "entities/PropertyChange.h"
#include "entities/RuleReads.h"
#include "foundation/Link.h"
#include "foundation/TypeRegistry.h"
#include "foundation/Value.h"

namespace kelpo {

enum class PropertyFlags : std::uint8_t {
  None = 0,
  Replicated = 1,   // its changes are sent to the other side
  HoldsOwner = 2,   // points to the owner of this entity
  OwnsContent = 4,  // this entity owns the one to which it points
  OneToOne = 8,     // the other entity has a property that points back
  // Set by the list or dictionary that contains the entity; 0 outside of one.
  HoldsItemId = 16,
  HoldsIndex = 32,  // the index at which it was inserted
  HoldsKey = 64,
};

constexpr PropertyFlags operator|(PropertyFlags a, PropertyFlags b) {
  return PropertyFlags(std::uint8_t(a) | std::uint8_t(b));
}
constexpr bool Has(PropertyFlags flags, PropertyFlags flag) {
  return (std::uint8_t(flags) & std::uint8_t(flag)) != 0;
}

inline constexpr PropertyFlags Replicated = PropertyFlags::Replicated;
inline constexpr PropertyFlags HoldsOwner = PropertyFlags::HoldsOwner;
inline constexpr PropertyFlags OwnsContent = PropertyFlags::OwnsContent;
inline constexpr PropertyFlags OneToOne = PropertyFlags::OneToOne;
inline constexpr PropertyFlags HoldsItemId = PropertyFlags::HoldsItemId;
inline constexpr PropertyFlags HoldsIndex = PropertyFlags::HoldsIndex;
inline constexpr PropertyFlags HoldsKey = PropertyFlags::HoldsKey;

class PropertyBase;

enum class PropertyKind : std::uint8_t { Value, Link, Signal, Service };

// How the framework reads and writes a property without knowing its C++ type. Links are passed as `Entity*`.
struct PropertyType {
  PropertyKind Kind;
  const TypeDescriptor* Class;  // of the value; what a link or a service points at
  Value (*Read)(const PropertyBase&);
  void (*Write)(PropertyBase&, const Value&);
  // Returns the address of the value, for reading it without a copy. The function is null if the value is
  // computed on demand.
  const void* (*Locate)(const PropertyBase&) = nullptr;
  // For signals only: whether the signal can be called with this argument.
  bool (*AcceptsArguments)(const Value&) = nullptr;
};

// Collects the properties of an object while it is being constructed. A Metatype uses this to learn them.
class PropertyRecorder {
 public:
  static inline constinit thread_local PropertyRecorder* Current = nullptr;

  virtual void Add(const char* name, unsigned offset, PropertyFlags flags, int id,
                   const PropertyType& type) = 0;

 protected:
  ~PropertyRecorder() = default;
};

// Base class of all properties. A property only stores its offset within its entity; the Metatype finds
// everything else about it by that. The constructor reports the property to the current PropertyRecorder, if
// there is one.
class alignas(8) PropertyBase {
 public:
  Entity* Owner() const {
    return reinterpret_cast<Entity*>(reinterpret_cast<std::uintptr_t>(this) - _offset);
  }
  std::uint32_t Offset() const { return _offset; }
  // True for a copy of a property: it is a plain value that belongs to no entity.
  bool IsCopy() const { return _offset == 0; }

 protected:
  PropertyBase() = default;
  PropertyBase(Entity* owner, const char* name, PropertyFlags flags, int id, const PropertyType& type)
      : _offset(
            std::uint32_t(reinterpret_cast<std::uintptr_t>(this) - reinterpret_cast<std::uintptr_t>(owner))) {
    if (PropertyRecorder::Current != nullptr) [[unlikely]] {
      PropertyRecorder::Current->Add(name, _offset, flags, id, type);
    }
  }

  void RecordRead() const {
    if (RuleReads::Current != nullptr) [[unlikely]]
      RuleReads::Current->Record(*this);
  }
  Node* OwnerNode() const { return IsCopy() ? nullptr : Owner()->Node; }

 private:
  std::uint32_t _offset = 0;  // 0 for a copy: no property is at the very start of an entity
};

// A value of an entity, whose changes are reported to rules and to the other side:
//
//     Property<float> Health{this, "Health", Replicated};
//
// Assigning a different value reports a change. Read it like a value, or as `Health()` where C++ needs to see
// the plain type. An `id` is only needed if the other side uses another one than Metatype would choose.
template <typename T>
class Property : public PropertyBase {
 public:
  using Plain = T;

  Property(Entity* owner, const char* name, PropertyFlags flags = PropertyFlags::None, int id = 0)
      : PropertyBase(owner, name, flags, id, Type), _value{} {}
  Property(const Property& other) : PropertyBase(), _value(other()) {}

  const T& operator()() const {
    RecordRead();
    return _value;
  }
  operator const T&() const { return (*this)(); }  // NOLINT
  const T* operator->() const { return &(*this)(); }

  Property& operator=(const T& value) {
    if (!(_value == value)) Report(value);
    return *this;
  }
  Property& operator=(const Property& other) { return *this = other(); }
  template <typename U>
  Property& operator+=(const U& by) {
    return *this = T(_value + by);
  }
  template <typename U>
  Property& operator-=(const U& by) {
    return *this = T(_value - by);
  }
  template <typename U>
  Property& operator*=(const U& by) {
    return *this = T(_value * by);
  }
  Property& operator++() { return *this += 1; }
  Property& operator--() { return *this -= 1; }

  // Assigns and reports the value even if it is equal.
  void Report(const T& value) { Change(value, true); }
  // Assigns the value and reports it to the rules of this world, but not to the other side.
  void SetLocally(const T& value) {
    if (!(_value == value)) Change(value, false);
  }

 private:
  void Change(const T& value, bool isReplicated) {
    Node* node = OwnerNode();
    if (node == nullptr) {
      _value = value;
      return;
    }
    PropertyChange change(*node, *this);
    const T old = std::exchange(_value, T(value));  // copied first: it may refer to _value
    if (isReplicated && change.IsLogged()) change.Log(Value(old), Value(_value));
    change.CheckRules();
  }

  static Value Read(const PropertyBase& property) { return Value(static_cast<const Property&>(property)()); }
  static void Write(PropertyBase& property, const Value& value) {
    auto& self = static_cast<Property&>(property);
    if constexpr (requires(const T& it) { it.has_value(); }) {  // an optional also takes its inner type
      if (const auto* inner = value.If<typename T::value_type>()) return void(self = T(*inner));
    }
    self = value.IsEmpty() ? T{} : value.As<T>();
  }
  static const void* Locate(const PropertyBase& property) {
    return &static_cast<const Property&>(property)();
  }
  static constexpr PropertyType Type{PropertyKind::Value, &TypeOf<T>(), &Read, &Write, &Locate};

  T _value;
};

// A link to another entity of the same world. The pointer is stored as an `Entity*` and cast to a `T*` when
// it is used, so headers only need to forward-declare T.
class LinkProperty : public PropertyBase {
 protected:
  LinkProperty() = default;
  LinkProperty(Entity* owner, const char* name, PropertyFlags flags, int id, const PropertyType& type)
      : PropertyBase(owner, name, flags, id, type) {}

  Entity* Get() const {
    RecordRead();
    return _target;
  }
  void Set(Entity* target);

  static Value Read(const PropertyBase& property) {
    return Value(static_cast<const LinkProperty&>(property).Get());
  }

  Entity* _target = nullptr;
};

// Cast between an entity and its class or interface T.
template <typename T>
T* FromEntity(Entity* entity) {
  if constexpr (std::is_base_of_v<Entity, T>) {
    return static_cast<T*>(entity);
  } else {
    return dynamic_cast<T*>(entity);
  }
}
template <typename T>
Entity* ToEntity(T* object) {
  if constexpr (std::is_base_of_v<Entity, T>) {
    return object;
  } else {
    return dynamic_cast<Entity*>(object);
  }
}

template <typename T>
  requires(std::is_class_v<T> && !std::is_const_v<T>)
class Property<T*> : public LinkProperty {
 public:
  using Plain = T*;

  Property(Entity* owner, const char* name, PropertyFlags flags = PropertyFlags::None, int id = 0)
      : LinkProperty(owner, name, flags, id, Type) {}
  Property(const Property& other) : LinkProperty() { _target = other.Get(); }

  T* operator()() const { return FromEntity<T>(Get()); }
  operator T*() const { return (*this)(); }  // NOLINT
  T* operator->() const { return Checked((*this)()); }
  T& operator*() const { return *Checked((*this)()); }

  Property& operator=(T* target) {
    Set(ToEntity(target));
    return *this;
  }
  Property& operator=(const Property& other) {
    Set(other.Get());
    return *this;
  }

 private:
  // PropertyJoint::Write has checked the target's class.
  static void Write(PropertyBase& property, const Value& value) {
    static_cast<Property&>(property).Set(value.IsEmpty() ? nullptr : value.As<Entity*>());
  }
  static constexpr PropertyType Type{PropertyKind::Link, &TypeOf<T>(), &Read, &Write};
};

// A pointer to something in the world that isn't an entity, such as its clock or its physics. The container
// sets it in every new entity (see Container::AddResolver).
template <typename T>
class Service : public PropertyBase {
 public:
  Service(Entity* owner, const char* name) : PropertyBase(owner, name, PropertyFlags::None, 0, Type) {}
  Service(const Service&) = delete;
  Service& operator=(const Service&) = delete;

  operator T*() const { return _service; }  // NOLINT
  T* operator->() const { return Checked(_service); }
  T& operator*() const { return *Checked(_service); }
  void Set(T* service) { _service = service; }

 private:
  static Value Read(const PropertyBase& property) {
    return Value(static_cast<void*>(static_cast<const Service&>(property)._service));
  }
  static void Write(PropertyBase& property, const Value& value) {
    static_cast<Service&>(property)._service = static_cast<T*>(value.As<void*>());
  }
  static constexpr PropertyType Type{PropertyKind::Service, &TypeOf<T>(), &Read, &Write};

  T* _service = nullptr;
};

}  // namespace kelpo
