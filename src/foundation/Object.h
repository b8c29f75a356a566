#pragma once

namespace kelpo {

// Base class for objects that others refer to without knowing their type, such as the owner of a body.
class Object {
 public:
  virtual ~Object() = default;

 protected:
  Object() = default;
  Object(const Object&) = default;
  Object& operator=(const Object&) = default;
};

}  // namespace kelpo
