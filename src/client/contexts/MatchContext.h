#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/contexts/ContextBase.h"
#include "client/contexts/PlayerDescriptor.h"

namespace kelpo {

// How a player did in the match.
struct PlayerMatchResult {
  std::int64_t UserId = 0;
  std::string Name;
  std::shared_ptr<const kelpo::PlayerDescriptor> PlayerDescriptor;
  bool IsCurrent = false;  // the player himself
  int Place = 0;
  int Experience = 0;
  int Score = 0;  // the sum of the next three
  int ScoreKelpos = 0;
  int ScoreZombieKills = 0;
  int ScoreKillAssists = 0;
  int TransferredKelpos = 0;  // brought to collectors
  int ZombiesKilled = 0;
  int KillAssists = 0;
  int Rating = 0;  // how it changed

  bool operator==(const PlayerMatchResult&) const = default;
};

// The results of a match, once it is over.
class MatchContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  Reactive<std::vector<PlayerMatchResult>> Results{this, "Results"};

 private:
  Coroutine Initialize() override { co_return; }
};

}  // namespace kelpo
