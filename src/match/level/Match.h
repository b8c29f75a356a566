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

// The root of a match world. Creating it also creates the arena. It destroys itself when the match ends.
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

  // Emits the results once. Subscribers must read them, and the scores in them, during the call.
  Subject<MatchResults*> OnMatchFinished;

  const struct LevelDef& LevelDef() const;
  const struct EnemySettings& EnemySettings() const;
  Timer* PlayTimer() const;  // null while there is no scenario

  // Starts the countdown. If no scenario is set, the match lasts for the duration in the level's definition.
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
