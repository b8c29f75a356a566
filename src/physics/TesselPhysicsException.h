#pragma once

#include <stdexcept>

namespace kelpo {

// Thrown for values with which the physics engine can't compute, such as NaN.
class TesselPhysicsException : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace kelpo
