#pragma once

#include "entities/Property.h"

namespace kelpo {

class Profile;

// An entity that may kill players: an enemy, a trap, a wall or a condition.
class IKillAssistanceClient {
 public:
  virtual ~IKillAssistanceClient() = default;
  // Who is behind it and is credited; null: nobody.
  virtual Profile* KillAssistTriggeredBy() const = 0;

  Entity* KillAssistReason() { return ToEntity(this); }
};

}  // namespace kelpo
