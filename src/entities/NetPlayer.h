#pragma once

#include <string>
#include <unordered_map>

#include "entities/NetId.h"

namespace kelpo {

class Entity;

// A participant of a match world. Every entity belongs to one; ids are only unique within a participant.
class NetPlayer {
 public:
  explicit NetPlayer(NetId id) : Id(id) {}

  const NetId Id;
  int EntityUK = 0;           // the id that was given to an entity last
  int LastSentEventIdx = -1;  // the last event that this participant was sent
  std::unordered_map<int, Entity*> Entities;

  std::string ToString() const { return "[" + Id.ToString() + "] "; }
};

}  // namespace kelpo
