#pragma once

#include "entities/Property.h"

namespace kelpo {

// What a participant has done in the match, and what he gets for it.
class PlayerScores final : public Entity {
 public:
  Property<class Profile*> Profile{this, "Profile", Replicated};
  Property<int> Score{this, "Score", Replicated};  // the sum of all that follow
  Property<int> ScoreKelpos{this, "ScoreKelpos", Replicated};
  Property<int> ScoreKillAssists{this, "ScoreKillAssists", Replicated};
  Property<int> ScoreZombieKills{this, "ScoreZombieKills", Replicated};
  Property<int> KillAssists{this, "KillAssists", Replicated};
  Property<int> TransferredKelpos{this, "TransferredKelpos", Replicated};
  Property<int> ZombiesKilled{this, "ZombiesKilled", Replicated};
  Property<int> Place{this, "Place", Replicated};  // from here on: at the end
  Property<int> Experience{this, "Experience", Replicated};
  Property<int> Rating{this, "Rating", Replicated};

  void Reset() {
    for (Property<int>* number : {&Score, &ScoreKelpos, &ScoreKillAssists, &ScoreZombieKills, &KillAssists,
                                  &TransferredKelpos, &ZombiesKilled, &Place, &Experience, &Rating}) {
      *number = 0;
    }
  }
};

}  // namespace kelpo
