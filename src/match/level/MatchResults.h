#pragma once

#include "entities/MList.h"

namespace kelpo {

class PlayerScores;

// The scores of all participants, ordered by place.
class MatchResults final : public Entity {
 public:
  Property<MList<PlayerScores*>*> PlayerResults{this, "PlayerResults"};
};

}  // namespace kelpo
