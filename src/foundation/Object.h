#pragma once

namespace kelpo {

// What anything can be that others only point at: the owner of a body, the sender of an event.
class Object {
 public:
  virtual ~Object() = default;

 protected:
  Object() = default;
  Object(const Object&) = default;
  Object& operator=(const Object&) = default;
};

}  // namespace kelpo
