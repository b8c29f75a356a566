#pragma once

#include <stdexcept>

namespace kelpo {

// Thrown when a null link is followed. Rules and computed properties catch it and use the default value.
class NullReference : public std::runtime_error {
 public:
  NullReference() : std::runtime_error("Object reference not set to an instance of an object") {}
};

[[noreturn]] void ThrowNullReference();

template <typename T>
T* Checked(T* target) {
  if (target == nullptr) [[unlikely]]
    ThrowNullReference();
  return target;
}

// A pointer to an entity, as functions and collections return it. Following a null one throws NullReference.
template <typename T>
class Link {
 public:
  Link(T* target) : _target(target) {}  // NOLINT: a link is a pointer that checks

  operator T*() const { return _target; }  // NOLINT
  T* operator->() const { return Checked(_target); }
  T& operator*() const { return *Checked(_target); }

 private:
  T* _target;
};

}  // namespace kelpo
