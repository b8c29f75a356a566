#include "match/level/Match.h"

#include "definitions/BaseDataFacade.h"

namespace kelpo {

const LevelDef& Match::LevelDef() const { return BaseDataFacade::Instance().LevelDefs[LocationId]; }

const EnemySettings& Match::EnemySettings() const {
  return BaseDataFacade::Instance().EnemySettingsDefs[LocationId];
}

}  // namespace kelpo
