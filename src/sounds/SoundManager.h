#pragma once

#include "sounds/AudioSoundEventMapper.h"
#include "sounds/AudioSoundLoader.h"

namespace kelpo {

// All that is heard: the banks, and what is played of them when.
struct SoundManager {
  SoundManager(ResourceManager& resources, SoundEngine& engine, GameEventBus& events,
               ICoroutineManager& routines)
      : Mapper(resources, engine, events, routines), Loader(resources, engine, routines) {}

  AudioSoundEventMapper Mapper;
  AudioSoundLoader Loader;
};

}  // namespace kelpo
