#pragma once

#include "entities/MList.h"

namespace kelpo {

class PlayerScores;

// The participants by place.
class MatchResults final : public Entity {
 public:
  Property<MList<PlayerScores*>*> PlayerResults{this, "PlayerResults"};
};

}  // namespace kelpo
