#pragma once

#include <string>

namespace kelpo {

// The number by which a participant of a match is known on the wire; 0 is the shared side.
struct NetId {
  int Id = 0;

  friend bool operator==(NetId, NetId) = default;
  std::string ToString() const { return std::to_string(Id); }
};

}  // namespace kelpo
