#pragma once

#include "sounds/AudioSoundEventMapper.h"
#include "sounds/AudioSoundLoader.h"

namespace kelpo {

// The game's sounds: Loader loads their banks, Mapper plays them for game events.
struct SoundManager {
  SoundManager(ResourceManager& resources, SoundEngine& engine, GameEventBus& events,
               ICoroutineManager& routines)
      : Mapper(resources, engine, events, routines), Loader(resources, engine, routines) {}

  AudioSoundEventMapper Mapper;
  AudioSoundLoader Loader;
};

}  // namespace kelpo
