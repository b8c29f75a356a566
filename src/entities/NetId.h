#pragma once

#include <string>

namespace kelpo {

// The id of a participant of a match, as used in messages. 0 is the server.
struct NetId {
  int Id = 0;

  friend bool operator==(NetId, NetId) = default;
  std::string ToString() const { return std::to_string(Id); }
};

}  // namespace kelpo
