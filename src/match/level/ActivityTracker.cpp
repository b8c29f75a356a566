#include "match/level/ActivityTracker.h"

#include <fmt/format.h>

#include "definitions/LevelDef.h"
#include "foundation/LogManager.h"
#include "match/enemies/Enemy.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"

namespace kelpo {

void ActivityTracker::KelposCollected(Player& player, int amount) {
  Profile& profile = *player.Profile;
  PlayerScores& scores = *profile.Results;
  const int points =
      amount * GetReward(profile, &ActivityRewards::PutOneKelpo, &BotActivityRewards::PutOneKelpo);
  scores.TransferredKelpos += amount;
  scores.ScoreKelpos += points;
  RewardPlayer(profile, points, ScoreType::KelpoCOllected, player);
}

void ActivityTracker::ZombieKilled(Player* player, Enemy& enemy) {
  if (player == nullptr) {
    Warn(LogOf<ActivityTracker>(),
         [&] { return fmt::format("Player [{}] or enemy [{}] is is null! ", "", enemy.ToString()); });
    return;
  }
  Profile& profile = *player->Profile;
  PlayerScores& scores = *profile.Results;
  const int points = GetRewardForKillingEnemy(profile, enemy);
  ++scores.ZombiesKilled;
  scores.ScoreZombieKills += points;
  RewardPlayer(profile, points, ScoreType::ZombieKilled, enemy);
}

void ActivityTracker::KillAssisted(const IKillAssistanceClient& killer, Player& killed) {
  Profile& profile = *killer.KillAssistTriggeredBy();
  PlayerScores& scores = *profile.Results;
  const int points =
      GetReward(profile, &ActivityRewards::KillAssistance, &BotActivityRewards::KillAssistance);
  ++scores.KillAssists;
  scores.ScoreKillAssists += points;
  RewardPlayer(profile, points, ScoreType::KillAssist, killed);
}

void ActivityTracker::CreateDeathSignal(IKillAssistanceClient* killer, Profile& victim) {
  DeathReason reason{&victim};
  if (killer != nullptr) {
    reason.Killer = killer->KillAssistTriggeredBy();
    reason.Reason = killer->KillAssistReason();
  }
  PlayerDead.Call(reason);
}

int ActivityTracker::GetReward(const Profile& profile, std::int32_t ActivityRewards::* reward,
                               Optional<std::int32_t> BotActivityRewards::* botReward) const {
  const LevelDef& level = Match->LevelDef();
  if (profile.IsEmbeddedBot && level.BotActivityRewards.has_value()) {
    if (const auto& ofBots = *level.BotActivityRewards.*botReward; ofBots.has_value()) return *ofBots;
  }
  return *level.ActivityRewards.*reward;
}

int ActivityTracker::GetRewardForKillingEnemy(const Profile& profile, const Enemy& enemy) const {
  const LevelDef& level = Match->LevelDef();
  const SpecificEnemyReward* specific = nullptr;
  if (profile.IsEmbeddedBot && level.BotActivityRewards.has_value())
    specific = level.BotActivityRewards->GetSpecificEnemyReward(enemy.SubType());
  if (specific == nullptr) specific = level.ActivityRewards->GetSpecificEnemyReward(enemy.SubType());
  if (specific != nullptr) return specific->Points;
  return GetReward(profile, &ActivityRewards::KillRegularZombie, &BotActivityRewards::KillRegularZombie);
}

void ActivityTracker::RewardPlayer(Profile& profile, int points, ScoreType type, Actor& viewActor) {
  ScoreChanged.Call({profile.NetId, type, points, &viewActor});
  profile.Results->Score += points;
  Debug(LogOf<ActivityTracker>(), [&] {
    return fmt::format("Player {} gets {} battle points. Score: {}", profile.NetId->Id, points,
                       profile.Results->Score());
  });
}

}  // namespace kelpo
