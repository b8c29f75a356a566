#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

// A sticker. Name is also the name of its icon and its skin; the animation is Name + "_move".
struct MatchmakingStickerDef : BaseDef {
  RECORD(MatchmakingStickerDef, "Game.Common.StaticData.Models", Id, Name)
};

}  // namespace kelpo
