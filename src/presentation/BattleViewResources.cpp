#include "presentation/BattleViewResources.h"

#include <fmt/format.h>

#include <stdexcept>

#include "definitions/BaseDataFacade.h"
#include "definitions/LevelDef.h"

namespace kelpo {

BattleViewResources::BattleViewResources(const RoomIdentity& room)
    : MatchResources(GetLevelDefs(room), room.RoomType == RoomTypeCode::Tutorial) {}

const LevelDef& BattleViewResources::GetLevelDefs(const RoomIdentity& room) {
  if (room.Id < 0) throw std::invalid_argument(fmt::format("Invalid room id: {}", room.Id));
  if (const LevelDef* level = BaseDataFacade::Instance().LevelDefs.Find(room.Id)) return *level;
  throw std::invalid_argument(fmt::format("DataFacade doesn't have level defs for room id: {}", room.Id));
}

}  // namespace kelpo
