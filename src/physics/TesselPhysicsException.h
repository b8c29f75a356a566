#pragma once

#include <stdexcept>

namespace kelpo {

// What the physics engine can't compute with.
class TesselPhysicsException : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace kelpo
