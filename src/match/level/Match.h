#pragma once

#include <optional>

#include "entities/MSet.h"
#include "match/level/PlayerStrengthParameters.h"

namespace kelpo {

class BaseMatchScenario;
class MatchResults;
class Profile;
class Timer;
struct EnemySettings;
struct LevelDef;

enum class MatchState { Waiting, Starting, InProgress, Finishing };

// The root of a match world.
class Match final : public Entity, public ISingleton {
 public:
  Property<int> LocationId{this, "LocationId", Replicated};
  Property<std::optional<struct PlayerStrengthParameters>> PlayerStrengthParameters{
      this, "PlayerStrengthParameters", Replicated};
  Property<class Arena*> Arena{this, "Arena", Replicated};
  Property<MatchState> State{this, "State", Replicated};
  Property<BaseMatchScenario*> Scenario{this, "Scenario", Replicated | OwnsContent};
  Property<class ActivityTracker*> ActivityTracker{this, "ActivityTracker", Replicated | OwnsContent};
  Property<MatchResults*> Results{this, "Results", Replicated | OwnsContent};
  Property<Timer*> StartCountdown{this, "StartCountdown", Replicated};
  Property<MAll<Profile*>*> Profiles{this, "Profiles", Replicated};
  Service<class Rnd> Rnd{this, "Rnd"};

  const struct LevelDef& LevelDef() const;
  const struct EnemySettings& EnemySettings() const;

  Match() { PlayerStrengthParameters = kelpo::PlayerStrengthParameters(); }
};

}  // namespace kelpo
