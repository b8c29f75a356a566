#pragma once

#include <string>
#include <vector>

namespace kelpo {

struct DropDef;
struct EnemySettings;
struct EnemySubType;
struct LevelDef;
struct ObstacleDef;

// Of which kinds views are made before a match: each stands there as often as there are views of it.
std::vector<const ObstacleDef*> ObstacleKinds(const LevelDef& level);
std::vector<const DropDef*> DropKinds();
std::vector<const EnemySubType*> EnemyKinds(const EnemySettings& settings);
std::vector<std::string> CollectorKinds(const LevelDef& level);

}  // namespace kelpo
