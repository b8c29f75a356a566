#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/sound/SoundEngine.h"
#include "foundation/Enumeration.h"
#include "foundation/ICoroutineManager.h"
#include "protocol/Record.h"
#include "resources/ResourceManager.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {

ENUMERATION(AudioEventType, "Code.IoC.Sounds",
            OneShot2D,          // without a position
            OneShot3D,          // at the event's position
            OneShot3DAttached,  // follows the event's object
            Loop2D, Loop3D, Loop3DAttached,
            BackgroundMusic  // one at a time
)

// Maps a type of game event to a sound.
struct AudioEventMapConfig {
  String AudioEventId;   // path or id of the sound engine's event
  String GameEventType;  // full name of a class
  kelpo::AudioEventType AudioEventType{};
  bool HasPathPostfix = false;  // the event adds the end of the path

  RECORD(AudioEventMapConfig, "Code.IoC.Sounds", AudioEventId, GameEventType, AudioEventType, HasPathPostfix)
};

struct AudioSoundEventMapperConfig {
  List<AudioEventMapConfig> Events;
  float MaintenanceDelay = 60;  // seconds between two removals of loops that have ended

  RECORD(AudioSoundEventMapperConfig, "Code.IoC.Sounds", Events, MaintenanceDelay)
};

// Plays sounds for game events, according to a map that is loaded as a resource. All sounds of the game are
// started here. Failures are logged, and never reach the publisher of an event. For the main thread.
class AudioSoundEventMapper {
 public:
  // All of them must outlive the mapper.
  AudioSoundEventMapper(ResourceManager& resources, SoundEngine& engine, GameEventBus& events,
                        ICoroutineManager& routines);
  ~AudioSoundEventMapper();
  AudioSoundEventMapper(const AudioSoundEventMapper&) = delete;
  AudioSoundEventMapper& operator=(const AudioSoundEventMapper&) = delete;

  // Loads the map, once. Calls `done` at the end, also after a failure.
  void InitializeAsync(std::function<void()> done);

  void StopAllSounds(const std::string& groupId) { _engine.StopBus("bus:/" + groupId); }
  void StopBackgroundMusic(bool immediate);
  void Mute(bool value) { _engine.SetMuted("bus:/", value); }
  bool IsMuted() const { return _engine.IsMuted("bus:/"); }

 private:
  using SoundPointer = std::shared_ptr<Sound>;

  void Apply(const AudioSoundEventMapperConfig& config);
  void Subscribe(const AudioEventMapConfig& entry);
  void Play(const AudioEventMapConfig& entry, const IGameEvent* event);
  void PlayOneShot(AudioEventType type, const std::string& id, const IGameEvent* event);
  void UpdateLoop(AudioEventType type, const std::string& id, const IGameEvent& event);
  void PlayBackgroundMusic(const std::string& id);
  Coroutine ChangeBackgroundMusic(SoundPointer next);
  Coroutine Maintain(float delay);

  SoundPointer Create(const std::string& id, bool isInSpace);  // null when it can't be heard

  ResourceManager& _resources;
  SoundEngine& _engine;
  GameEventBus& _events;
  ICoroutineManager& _routines;
  const std::uint64_t _tag, _musicTag;
  CompositeDisposable _subscriptions;
  Disposable _config;
  std::map<std::uint64_t, SoundPointer> _loops;  // by SourceId
  SoundPointer _music;
};

}  // namespace kelpo
