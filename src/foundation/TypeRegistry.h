#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <vector>

#include "foundation/Object.h"
#include "foundation/Value.h"

namespace kelpo {

enum class TypeKind : unsigned char { Class, Abstract, Interface, Enum, Value };

// Information about a type at run time. There is one descriptor for each C++ type, at a fixed address:
// compare descriptors by address, and keep pointers to them freely.
class TypeDescriptor {
 public:
  explicit constexpr TypeDescriptor(const char* signature) : _signature(signature) {}
  TypeDescriptor(const TypeDescriptor&) = delete;
  TypeDescriptor& operator=(const TypeDescriptor&) = delete;

  bool IsRegistered() const { return _entry != nullptr; }
  std::string_view FullName() const;  // "KelpoLogic.Player"; the plain C++ name until it is registered
  std::string_view Name() const;      // "Player"
  TypeKind Kind() const;
  bool IsAbstract() const { return Kind() == TypeKind::Abstract || Kind() == TypeKind::Interface; }

  const TypeDescriptor* Base() const;                     // null when there is none
  std::vector<const TypeDescriptor*> Interfaces() const;  // its own, in declared order

  // True if `base` is this type, a base class of any depth, or an interface that any of them implements.
  bool IsDerivedFrom(const TypeDescriptor& base) const;

  // Casts `object`, which must be of this type, to a base class or interface T; null if T is neither.
  template <typename T>
  T* As(Object* object) const;

  // Creates an object; null if the type doesn't derive from Object or can't be made without arguments.
  std::unique_ptr<Object> Create() const;

  // The attribute of type A that `With` gave to this type or its nearest base class; null if there is none.
  template <typename A>
  const A* GetAttribute() const;

 private:
  friend class TypeRegistry;
  struct Entry;

  void* Cast(Object* object, const TypeDescriptor& to) const;
  void* Find(char* self, const TypeDescriptor& to) const;
  const Value* FindAttribute(const std::type_info& type) const;

  const char* _signature;
  const Entry* _entry = nullptr;
};

namespace detail {
template <typename T>
constexpr const char* SignatureWith() {
  return __PRETTY_FUNCTION__;
}
template <typename T>
inline constinit TypeDescriptor descriptorOf{SignatureWith<T>()};
}  // namespace detail

// The descriptor of T. It exists before T is registered or even defined.
template <typename T>
constexpr const TypeDescriptor& TypeOf() {
  return detail::descriptorOf<std::remove_cv_t<T>>;
}

// All types that the program asks for at run time, in the order of their registration:
//
//   types.AddInterface<ISteppable>("KelpoLogic.ISteppable");
//   types.Add<Player>("KelpoLogic.Player").Base<Actor>().Implements<ISteppable, IListener>();
//
// Filled by explicit functions at start-up, only read afterwards, from any thread. Bases and
// interfaces may be registered later than what derives from them. Registering a type again under the
// same name changes nothing, so that every test may call the functions it needs.
class TypeRegistry {
 public:
  template <typename T>
  class Registration;

  ~TypeRegistry();

  template <typename T>
  Registration<T> Add(std::string_view fullName) {
    return Describe<T>(fullName, KindOf<T>());
  }
  template <typename T>
  Registration<T> AddInterface(std::string_view fullName) {
    return Describe<T>(fullName, TypeKind::Interface);
  }

  const std::vector<const TypeDescriptor*>& AllTypes() const { return _all; }
  const TypeDescriptor* Find(std::type_index type) const;  // null when it isn't registered
  const TypeDescriptor* Find(std::string_view fullName) const;

  // In registration order. GetAllDerivedFrom returns only the concrete types, including `base`.
  std::vector<const TypeDescriptor*> GetAllDerivedFrom(const TypeDescriptor& base) const {
    return GetTypesDerivingFrom(base, true, false);
  }
  std::vector<const TypeDescriptor*> GetTypesDerivingFrom(const TypeDescriptor& base, bool includeBaseType,
                                                          bool includeAbstract) const;

 private:
  friend TypeRegistry& Types();
  TypeRegistry();

  using Factory = Object* (*)();  // null: can't be created
  struct Index;

  template <typename T>
  static constexpr TypeKind KindOf() {
    if (std::is_enum_v<T>) return TypeKind::Enum;
    // An Object without a public default constructor counts as abstract, too.
    if (std::is_abstract_v<T> || (std::derived_from<T, Object> && !std::is_default_constructible_v<T>))
      return TypeKind::Abstract;
    return std::is_polymorphic_v<T> ? TypeKind::Class : TypeKind::Value;
  }

  template <typename T>
  Registration<T> Describe(std::string_view fullName, TypeKind kind) {
    return Registration<T>(
        AddEntry(detail::descriptorOf<T>, fullName, kind, typeid(T), OffsetOfObject<T>(), FactoryOf<T>()));
  }

  template <typename T>
  static constexpr Factory FactoryOf() {
    if constexpr (std::derived_from<T, Object> && std::is_default_constructible_v<T>) {
      return []() -> Object* { return new T(); };
    } else {
      return nullptr;
    }
  }

  template <typename T>
  static std::ptrdiff_t OffsetOfObject() {
    if constexpr (std::derived_from<T, Object>) {
      return OffsetOf<T, Object>();
    } else {
      return 0;
    }
  }

  // The offset of the base class B within T.
  template <typename T, typename B>
  static std::ptrdiff_t OffsetOf() {
    static_assert(std::derived_from<T, B>);
    static_assert(requires(B* base) { static_cast<T*>(base); }, "virtual bases aren't supported");
    constexpr std::uintptr_t anywhere = 0x10000;
    return static_cast<std::ptrdiff_t>(
        reinterpret_cast<std::uintptr_t>(static_cast<B*>(reinterpret_cast<T*>(anywhere))) - anywhere);
  }

  TypeDescriptor::Entry* AddEntry(TypeDescriptor& descriptor, std::string_view fullName, TypeKind kind,
                                  const std::type_info& type, std::ptrdiff_t offsetOfObject, Factory create);
  static void SetBase(TypeDescriptor::Entry* entry, const TypeDescriptor& base, std::ptrdiff_t offset);
  static void AddInterface(TypeDescriptor::Entry* entry, const TypeDescriptor& type, std::ptrdiff_t offset);
  static void AddAttribute(TypeDescriptor::Entry* entry, Value attribute);

  std::vector<const TypeDescriptor*> _all;
  std::unique_ptr<Index> _index;
};

// Adds a base class, interfaces or attributes to a type. Call it right after `Add`.
template <typename T>
class TypeRegistry::Registration {
 public:
  explicit Registration(TypeDescriptor::Entry* entry) : _entry(entry) {}  // null: it was registered before

  template <typename B>
  Registration Base() {
    SetBase(_entry, TypeOf<B>(), OffsetOf<T, B>());
    return *this;
  }

  template <typename... I>
  Registration Implements() {
    (AddInterface(_entry, TypeOf<I>(), OffsetOf<T, I>()), ...);
    return *this;
  }

  Registration With(Value attribute) {
    AddAttribute(_entry, std::move(attribute));
    return *this;
  }

 private:
  TypeDescriptor::Entry* _entry;
};

// The one registry of the program. The simple types are there from the start, as "System.Int32".
TypeRegistry& Types();

template <typename T>
T* TypeDescriptor::As(Object* object) const {
  return static_cast<T*>(Cast(object, TypeOf<T>()));
}

template <typename A>
const A* TypeDescriptor::GetAttribute() const {
  const Value* attribute = FindAttribute(typeid(A));
  return attribute == nullptr ? nullptr : attribute->If<A>();
}

}  // namespace kelpo
