#pragma once

#include <cstddef>
#include <cstring>
#include <new>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "foundation/Equality.h"

namespace kelpo {

// Thrown when a Value is read as a type that it doesn't have.
class InvalidCast : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// One value of any copyable type: the old and new value of a change, the argument of a signal, an item of a
// collection. It knows its type and checks it when read. Simple types of up to 16 bytes need no allocation.
class Value {
 public:
  Value() = default;

  template <typename T>
    requires(!std::is_same_v<std::remove_cvref_t<T>, Value>)
  Value(T&& value) : _ops(&OpsOf<std::decay_t<T>>) {  // NOLINT: any value may stand for a Value
    using Stored = std::decay_t<T>;
    if constexpr (FitsInPlace<Stored>) {
      new (_place) Stored(std::forward<T>(value));
    } else {
      *reinterpret_cast<Stored**>(_place) = new Stored(std::forward<T>(value));
    }
  }

  Value(const Value& other) : _ops(other._ops) {
    if (_ops == nullptr || _ops->copy == nullptr) {
      std::memcpy(_place, other._place, sizeof(_place));
    } else {
      _ops->copy(_place, other._place);
    }
  }
  Value(Value&& other) noexcept : _ops(std::exchange(other._ops, nullptr)) { CopyBytes(other); }
  Value& operator=(Value other) noexcept {
    Destroy();
    _ops = std::exchange(other._ops, nullptr);
    CopyBytes(other);
    return *this;
  }
  ~Value() { Destroy(); }

  bool IsEmpty() const { return _ops == nullptr; }
  const std::type_info& Type() const { return _ops == nullptr ? typeid(void) : *_ops->type; }

  template <typename T>
  bool Is() const {
    return _ops == &OpsOf<T> || (_ops != nullptr && *_ops->type == typeid(T));
  }

  // The value, or null when it has another type.
  template <typename T>
  const T* If() const {
    if (!Is<T>()) return nullptr;
    return static_cast<const T*>(Address<T>());
  }

  template <typename T>
  const T& As() const {
    if (const T* value = If<T>()) return *value;
    throw InvalidCast("Specified cast is not valid.");
  }

  // Same type and exactly equal; types without an equality are never equal.
  friend bool operator==(const Value& a, const Value& b) {
    if (a._ops == nullptr || b._ops == nullptr) return a._ops == b._ops;
    return *a._ops->type == *b._ops->type && a._ops->equal(a._place, b._place);
  }

 private:
  struct Ops {
    const std::type_info* type;
    void (*copy)(std::byte* to, const std::byte* from);  // null: copying the bytes is enough
    void (*destroy)(std::byte* place);                   // null: nothing to do
    bool (*equal)(const std::byte* a, const std::byte* b);
  };

  // Only types that can be copied byte by byte are stored in place, so moving a Value is always a plain copy.
  template <typename T>
  static constexpr bool FitsInPlace =
      sizeof(T) <= 16 && alignof(T) <= alignof(void*) && std::is_trivially_copyable_v<T>;

  template <typename T>
  static const T* At(const std::byte* place) {
    if constexpr (FitsInPlace<T>) {
      return std::launder(reinterpret_cast<const T*>(place));
    } else {
      return *reinterpret_cast<T* const*>(place);
    }
  }

  template <typename T>
  const T* Address() const {
    return At<T>(_place);
  }

  template <typename T>
  static void CopyOf(std::byte* to, const std::byte* from) {
    *reinterpret_cast<T**>(to) = new T(*At<T>(from));
  }

  template <typename T>
  static void DestroyOf(std::byte* place) {
    delete *reinterpret_cast<T**>(place);
  }

  template <typename T>
  static bool EqualOf(const std::byte* a, const std::byte* b) {
    if constexpr (hasEquality<T>) {
      return ExactEqual(*At<T>(a), *At<T>(b));
    } else {
      return false;
    }
  }

  template <typename T>
  static constexpr Ops OpsOf{&typeid(T), FitsInPlace<T> ? nullptr : &CopyOf<T>,
                             FitsInPlace<T> ? nullptr : &DestroyOf<T>, &EqualOf<T>};

  void CopyBytes(Value& other) noexcept { std::memcpy(_place, other._place, sizeof(_place)); }
  void Destroy() {
    if (_ops != nullptr && _ops->destroy != nullptr) _ops->destroy(_place);
  }

  const Ops* _ops = nullptr;
  alignas(void*) std::byte _place[16]{};
};

}  // namespace kelpo
