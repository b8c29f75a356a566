#include "presentation/ViewKinds.h"

#include <cmath>

#include "definitions/BaseDataFacade.h"
#include "definitions/DropDef.h"
#include "definitions/LevelDef.h"
#include "definitions/ObstacleDef.h"

namespace kelpo {
namespace {

constexpr const char* Kelpo = "Kelpos1";

template <typename T>
float WeightOf(const List<T>& kinds) {
  int sum = 0;
  for (const T& kind : kinds) sum += kind.Weight;
  return static_cast<float>(sum);
}

}  // namespace

std::vector<const ObstacleDef*> ObstacleKinds(const LevelDef& level) {
  std::vector<const ObstacleDef*> kinds;
  for (const auto& object : level.Objects) {
    if (object.Type == ObjectType::Obstacle)
      kinds.push_back(&BaseDataFacade::Instance().ObstacleDefs[object.DefId]);
  }
  return kinds;
}

std::vector<const DropDef*> DropKinds() {
  std::vector<const DropDef*> kinds;
  for (const DropDef& drop : BaseDataFacade::Instance().DropDefs)
    kinds.insert(kinds.end(), drop.Name == Kelpo ? 50 : 10, &drop);
  return kinds;
}

std::vector<const EnemySubType*> EnemyKinds(const EnemySettings& settings) {
  std::vector<const EnemySubType*> kinds;
  const float allTypes = WeightOf(settings.EnemyTypes);
  for (const EnemyType& type : settings.EnemyTypes) {
    const float ratio = static_cast<float>(type.Weight) / allTypes;
    const float all = WeightOf(type.SubTypes);
    for (const EnemySubType& kind : type.SubTypes) {
      const float share = ratio * static_cast<float>(kind.Weight) / all;
      const float count = std::ceil(share * static_cast<float>(settings.MaxEnemies));
      if (count > 0) kinds.insert(kinds.end(), static_cast<std::size_t>(count), &kind);
    }
  }
  return kinds;
}

std::vector<std::string> CollectorKinds(const LevelDef& level) {
  std::vector<std::string> kinds;
  for (const CollectorInfo& collector : level.Collectors) kinds.push_back(collector.GraphicsName);
  return kinds;
}

}  // namespace kelpo
