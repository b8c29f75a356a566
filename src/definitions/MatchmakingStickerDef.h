#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

// Its Name is the name of the icon and of the skin; its animation is Name and "_move".
struct MatchmakingStickerDef : BaseDef {
  RECORD(MatchmakingStickerDef, "Game.Common.StaticData.Models", Id, Name)
};

}  // namespace kelpo
