#pragma once

#include <optional>

#include "entities/MSet.h"
#include "match/level/PlayerStrengthParameters.h"
#include "reactive/Subject.h"

namespace kelpo {

class BaseMatchScenario;
class MatchResults;
class Profile;
class Timer;
struct EnemySettings;
struct LevelDef;

enum class MatchState { Waiting, Starting, InProgress, Finishing };

// The root of a match world. It makes the level when it is made, and is gone when the match is over.
class Match final : public Entity, public ISingleton, public IManagedLifetime, public IListener {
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

  // The results, once. This is the last moment to read them, and the scores in them.
  Subject<MatchResults*> OnMatchFinished;

  const struct LevelDef& LevelDef() const;
  const struct EnemySettings& EnemySettings() const;
  Timer* PlayTimer() const;  // null before somebody decided when the match ends

  // Begins the countdown. Without a scenario the match takes as long as the level says.
  void StartMatch();

  Match() { PlayerStrengthParameters = kelpo::PlayerStrengthParameters(); }
  void OnStart() override;
  void OnFinish() override;
  void Rules(ListenerContext& context) override;

 private:
  void Play();
  void Finish();
  MatchResults& CalculateResults();
};

}  // namespace kelpo
