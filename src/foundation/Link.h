#pragma once

#include <stdexcept>

namespace kelpo {

// Following a link that leads nowhere. Inside a rule, or a computed property, it stands for "no value yet".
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

// An entity handed out by a function or a collection: may be none, and says so when it is followed.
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
