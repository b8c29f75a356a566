#pragma once

#include "entities/Property.h"

namespace kelpo {

class Profile;

// An entity that can kill players: an enemy, a trap, a wall or a status effect.
class IKillAssistanceClient {
 public:
  virtual ~IKillAssistanceClient() = default;
  // The participant who gets the credit for the kill; null: nobody.
  virtual Profile* KillAssistTriggeredBy() const = 0;

  Entity* KillAssistReason() { return ToEntity(this); }
};

}  // namespace kelpo
