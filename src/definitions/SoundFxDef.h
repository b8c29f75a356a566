#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

ENUMERATION(FXChannel, "Brantix.Common.StaticData.Models", Fx = 0, Music, Voices)
ENUMERATION(PlaybackType, "Brantix.Common.StaticData.Models", Random = 0, Queue)

// A sound effect. Servers send these, but the game doesn't use them.
struct SoundFxDef : BaseDef {
  FXChannel Channel{};
  String SubChannel;
  std::int32_t Loop = 0;
  String Source;
  List<String> Sources;
  std::int32_t RandomPlay = 0;
  std::int32_t StartDelay = 0;
  std::int32_t SourceCount = 1;
  kelpo::PlaybackType PlaybackType{};

  RECORD(SoundFxDef, "Brantix.Common.StaticData.Models", Id, Name, Channel, SubChannel, Loop, Source, Sources,
         RandomPlay, StartDelay, SourceCount, PlaybackType)
};

}  // namespace kelpo
