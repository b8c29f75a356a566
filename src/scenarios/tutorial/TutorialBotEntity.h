#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"

namespace kelpo {

// Steers the opponent at the end of the tutorial.
class TutorialBotEntity final : public Entity, public IClientServerIsolated {
 public:
  Property<class Profile*> Profile{this, "Profile", Replicated};
};

}  // namespace kelpo
