#pragma once

#include <string>
#include <vector>

namespace kelpo {

struct DropDef;
struct EnemySettings;
struct EnemySubType;
struct LevelDef;
struct ObstacleDef;

// The kinds of views to create before a match. A kind is listed once for each view of it.
std::vector<const ObstacleDef*> ObstacleKinds(const LevelDef& level);
std::vector<const DropDef*> DropKinds();
std::vector<const EnemySubType*> EnemyKinds(const EnemySettings& settings);
std::vector<std::string> CollectorKinds(const LevelDef& level);

}  // namespace kelpo
