#pragma once

namespace kelpo {

// Base class for objects that others refer to without knowing their type: the owner of a body, the sender of
// an event.
class Object {
 public:
  virtual ~Object() = default;

 protected:
  Object() = default;
  Object(const Object&) = default;
  Object& operator=(const Object&) = default;
};

}  // namespace kelpo
