#include "definitions/LevelDef.h"

namespace kelpo {
namespace {

const SpecificEnemyReward* RewardFor(const EnemySubType& subType, const List<SpecificEnemyReward>& rewards) {
  for (const auto& reward : rewards) {
    if (reward.SubTypeName == subType.Name) return &reward;
  }
  return nullptr;
}

}  // namespace

const SpecificEnemyReward* ActivityRewards::GetSpecificEnemyReward(const EnemySubType& subType) const {
  return RewardFor(subType, SpecificEnemyRewards);
}

const SpecificEnemyReward* BotActivityRewards::GetSpecificEnemyReward(const EnemySubType& subType) const {
  return RewardFor(subType, SpecificEnemyRewards);
}

}  // namespace kelpo
