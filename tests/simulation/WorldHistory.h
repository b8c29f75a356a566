#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "entities/World.h"
#include "replication/ReplicaWriter.h"

namespace kelpo {

// What a match world on the server contained at some moments. A client gets there later, and its copy of the
// world must then be equal.
class WorldHistory {
 public:
  void Remember(const World& server);  // call it after each tick; it takes only some of them

  // Describes a difference between a client's world and the server's at the same time of the match. Empty if
  // there is none, or if that moment wasn't remembered. What the client predicts may differ.
  std::string DifferenceOf(const World& client);

 private:
  struct Copy {
    const Metatype* Type;
    std::vector<std::uint8_t> State;
    std::vector<std::string> Values;  // of the replicated properties
  };
  using Copies = std::map<int, Copy>;  // by the number of the entity

  Copies CopyOf(const World& world);

  ReplicaWriter _writer;
  std::map<TimeSpan, Copies> _moments;
  std::map<const World*, TimeSpan> _lastTimes;  // of each client
};

}  // namespace kelpo
