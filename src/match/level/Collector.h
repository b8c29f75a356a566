#pragma once

#include <vector>

#include "match/Actor.h"

namespace kelpo {

class Player;
struct CollectorInfo;

// Takes the players' kelpos until it is full.
class Collector final : public Actor {
 public:
  Property<class Match*> Match{this, "Match", Replicated};
  Property<int> CollectorInfoId{this, "CollectorInfoId", Replicated};
  Property<bool> IsBeingLoaded{this, "IsBeingLoaded", Replicated};
  Property<int> CollectedCount{this, "CollectedCount", Replicated};
  Property<bool> ForceDestroy{this, "ForceDestroy", Replicated};  // destroyed with the arena
  Property<bool> IsCollecting{this, "IsCollecting", Replicated};

  const struct CollectorInfo& CollectorInfo() const;
  int RemainingCapacity() const;
  float Progress() const;  // from 1 when it is empty to 0 when it is full

  void AddDeliveringPlayer(Player& player);
  void RemoveDeliveringPlayer(Player& player);
  // Destroys the collector when it is full.
  void TransferKelpos(int count);

 private:
  std::vector<Player*> _deliveringPlayers;
};

}  // namespace kelpo
