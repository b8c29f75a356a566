#pragma once

#include "entities/Interfaces.h"
#include "entities/Signal.h"
#include "match/Actor.h"
#include "protocol/Record.h"

namespace kelpo {

class Enemy;
class IKillAssistanceClient;
class Player;
class Profile;
struct ActivityRewards;
struct BotActivityRewards;

enum class ScoreType { KillAssist, KelpoCOllected, ZombieKilled };

// The points that a participant got, and the actor at which they are shown.
struct ActivityScoreInfo {
  kelpo::NetId NetId;
  ScoreType Type{};
  std::int32_t Value = 0;
  Actor* ViewActor = nullptr;

  RECORD(ActivityScoreInfo, "KelpoLogic.Models.Match", NetId, Type, Value, ViewActor)
  friend bool operator==(const ActivityScoreInfo&, const ActivityScoreInfo&) = default;
};

struct DeathReason {
  Profile* Victim = nullptr;
  Profile* Killer = nullptr;
  Entity* Reason = nullptr;

  RECORD(DeathReason, "KelpoLogic.Models.Match", Victim, Killer, Reason)
  friend bool operator==(const DeathReason&, const DeathReason&) = default;
};

// Gives players points for what they do.
class ActivityTracker final : public Entity, public ISingleton {
 public:
  Property<class Match*> Match{this, "Match", Replicated};

  Signal<DeathReason> PlayerDead{this, "PlayerDead", 1003};
  Signal<ActivityScoreInfo> ScoreChanged{this, "ScoreChanged", 1004};

  void KelposCollected(Player& player, int amount);
  void ZombieKilled(Player* player, Enemy& enemy);
  // `killer.KillAssistTriggeredBy()` must not be null.
  void KillAssisted(const IKillAssistanceClient& killer, Player& killed);
  void CreateDeathSignal(IKillAssistanceClient* killer, Profile& victim);

 private:
  int GetReward(const Profile& profile, std::int32_t ActivityRewards::* reward,
                Optional<std::int32_t> BotActivityRewards::* botReward) const;
  int GetRewardForKillingEnemy(const Profile& profile, const Enemy& enemy) const;
  void RewardPlayer(Profile& profile, int points, ScoreType type, Actor& viewActor);
};

}  // namespace kelpo
