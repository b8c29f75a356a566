#pragma once

#include "entities/Property.h"

namespace kelpo {

// What a participant has achieved in the match, and the rewards for it.
class PlayerScores final : public Entity {
 public:
  Property<class Profile*> Profile{this, "Profile", Replicated};
  Property<int> Score{this, "Score", Replicated};  // the sum of the next three
  Property<int> ScoreKelpos{this, "ScoreKelpos", Replicated};
  Property<int> ScoreKillAssists{this, "ScoreKillAssists", Replicated};
  Property<int> ScoreZombieKills{this, "ScoreZombieKills", Replicated};
  Property<int> KillAssists{this, "KillAssists", Replicated};
  Property<int> TransferredKelpos{this, "TransferredKelpos", Replicated};
  Property<int> ZombiesKilled{this, "ZombiesKilled", Replicated};
  Property<int> Place{this, "Place", Replicated};  // this and the next two are set at the end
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
