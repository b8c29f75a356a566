#include "sounds/AudioSoundEventMapper.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/assets/TextAsset.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "foundation/LogManager.h"
#include "foundation/TypeName.h"
#include "protocol/Json.h"

namespace kelpo {

namespace {

constexpr const char* ConfigResourceId = "sounds_audioeventmapperconfig";

void LogError(const std::string& text) { Error(LogOf<AudioSoundEventMapper>(), text); }

std::string NameOf(const IGameEvent& event) { return ShortName(GetTypeName(event)); }

std::string IdOf(const AudioEventMapConfig& entry, const IGameEvent* event) {
  const std::string& id = entry.AudioEventId;
  if (!entry.HasPathPostfix) return id;
  if (Id128::Parse(id)) {
    LogError("Trying to use audio event path postfix with guid: " + id);
    return id;
  }
  if (const auto* postfix = dynamic_cast<const IGameEventIdPostfix*>(event)) return id + postfix->Postfix;
  LogError("Trying to use audio event with postfix but game event doesn't implement : IGameEventIdPostfix");
  return id;
}

void Place(Sound& sound, const IGameEvent& event) {
  const auto* attached = dynamic_cast<const IGameEventWithTransform*>(&event);
  if (attached != nullptr && attached->Transform)
    return sound.PlaceAt(attached->Transform->Transform().FlatPosition());
  if (const auto* placed = dynamic_cast<const IGameEventWithPosition*>(&event))
    return sound.PlaceAt(Vector2(placed->Position));
  LogError("Unable to apply 3d attributes from event: " + NameOf(event));
}

void Attach(Sound& sound, const IGameEvent& event) {
  const auto* from = dynamic_cast<const IGameEventWithTransform*>(&event);
  if (from != nullptr && from->Transform) return sound.Follow(from->Transform);
  LogError("Game event doesn't support \"Attach mode\": \"" + NameOf(event) + "\"");
}

}  // namespace

AudioSoundEventMapper::AudioSoundEventMapper(ResourceManager& resources, SoundEngine& engine,
                                             GameEventBus& events, ICoroutineManager& routines)
    : _resources(resources),
      _engine(engine),
      _events(events),
      _routines(routines),
      _tag(routines.NewCoroutineTag()),
      _musicTag(routines.NewCoroutineTag()) {}

AudioSoundEventMapper::~AudioSoundEventMapper() {
  _subscriptions.Dispose();
  _routines.KillCoroutines(_tag);
  _routines.KillCoroutines(_musicTag);
  if (_music != nullptr) _music->Stop(true);
  for (const auto& [source, loop] : _loops) loop->Stop(true);
}

void AudioSoundEventMapper::InitializeAsync(std::function<void()> done) {
  if (_config) return;
  const auto apply = [this, done](const std::shared_ptr<TextAsset>& map) {
    try {
      Apply(FromJson<AudioSoundEventMapperConfig>(map->Text));
    } catch (const std::exception& error) {
      Error(LogOf<AudioSoundEventMapper>(), "The sound map can't be read.", error);
    }
    if (done) done();
  };
  const auto fail = [done] {
    LogError("Unable to load config for AudioSoundEventMapper");
    if (done) done();
  };
  _config = _resources.Load<TextAsset>(ConfigResourceId, apply, fail);
}

// An entry that can't be used is logged and skipped.
void AudioSoundEventMapper::Apply(const AudioSoundEventMapperConfig& config) {
  for (const AudioEventMapConfig& entry : config.Events) {
    try {
      Subscribe(entry);
    } catch (const std::exception& error) {
      Error(LogOf<AudioSoundEventMapper>(),
            "Skipping an invalid entry of the sound map: " + entry.GameEventType, error);
    }
  }
  _routines.RunCoroutine(Maintain(config.MaintenanceDelay), _tag);
}

// Sounds that need no data of the event are also played when it is published without any.
void AudioSoundEventMapper::Subscribe(const AudioEventMapConfig& entry) {
  const TypeDescriptor& type = FindGameEventType(entry.GameEventType);
  const bool isPlain = entry.AudioEventType == AudioEventType::OneShot2D ||
                       entry.AudioEventType == AudioEventType::BackgroundMusic;
  if (isPlain && !entry.HasPathPostfix) {
    _events.Subscribe(type, std::function([this, entry] { Play(entry, nullptr); })).AddTo(_subscriptions);
  } else {
    _events.Subscribe(type, std::function([this, entry](const IGameEvent& event) { Play(entry, &event); }))
        .AddTo(_subscriptions);
  }
}

void AudioSoundEventMapper::Play(const AudioEventMapConfig& entry, const IGameEvent* event) {
  try {
    const std::string id = IdOf(entry, event);
    switch (entry.AudioEventType) {
      case AudioEventType::OneShot2D:
      case AudioEventType::OneShot3D:
      case AudioEventType::OneShot3DAttached:
        return PlayOneShot(entry.AudioEventType, id, event);
      case AudioEventType::Loop2D:
      case AudioEventType::Loop3D:
      case AudioEventType::Loop3DAttached:
        return UpdateLoop(entry.AudioEventType, id, *event);
      case AudioEventType::BackgroundMusic:
        return PlayBackgroundMusic(id);
    }
    throw std::out_of_range("AudioEventType");
  } catch (const std::exception& error) {
    Error(LogOf<AudioSoundEventMapper>(), "A sound can't be played: " + entry.AudioEventId, error);
  }
}

// Returns null for sounds in space while there is no listener in the arena, which is no error. (The listener
// that is always there only hears flat sounds.)
AudioSoundEventMapper::SoundPointer AudioSoundEventMapper::Create(const std::string& id, bool isInSpace) {
  const auto event = _engine.FindEvent(id);
  if (event == nullptr) return LogError("Invalid event path: " + id), nullptr;
  if (isInSpace && _engine.ListenerCount() == 1) return nullptr;
  if (event->IsInSpace == isInSpace) return _engine.Create(event);
  LogError(isInSpace ? "Audio event is 2d. But is used like 3d!" : "Audio event is 3d. But is used like 2d!");
  return nullptr;
}

void AudioSoundEventMapper::PlayOneShot(AudioEventType type, const std::string& id, const IGameEvent* event) {
  const bool isInSpace = type != AudioEventType::OneShot2D;
  const SoundPointer sound = Create(id, isInSpace);
  if (sound == nullptr) return;
  if (isInSpace) Place(*sound, *event);
  if (type == AudioEventType::OneShot3DAttached) Attach(*sound, *event);
  if (!sound->Start()) LogError("Unable to start one shot event: " + sound->Event().Path);
}

void AudioSoundEventMapper::UpdateLoop(AudioEventType type, const std::string& id, const IGameEvent& event) {
  const auto* loop = dynamic_cast<const IGameEventSoundLoop*>(&event);
  if (loop == nullptr)
    return LogError(
        "Unable to create audio event controller for event which doesn't implement interface: "
        "IGameEventSoundLoop");
  if (loop->SourceId == 0) return LogError("Trying to use loop event without source id: IGameEventSoundLoop");

  const auto running = _loops.find(loop->SourceId);
  if (running != _loops.end()) {
    Sound& sound = *running->second;
    if (loop->IsStart) {
      for (const auto& [name, value] : loop->Parameters) sound.SetParameter(name, value);
      if (loop->IsQueueTriggered) sound.TriggerCue();
      return;
    }
    const bool hasEnded = sound.State() == PlaybackState::Stopped;  // by itself
    if (!hasEnded && !sound.Stop(false)) LogError("Unable to stop loop event: " + sound.Event().Path);
    _loops.erase(running);
    return;
  }

  const bool isInSpace = type != AudioEventType::Loop2D;
  const SoundPointer sound = loop->IsStart ? Create(id, isInSpace) : nullptr;
  if (sound == nullptr) return;
  if (!sound->Start()) return LogError("Unable to start loop event: " + sound->Event().Path);
  _loops[loop->SourceId] = sound;
  if (isInSpace) Place(*sound, event);
  if (type == AudioEventType::Loop3DAttached) Attach(*sound, event);
}

void AudioSoundEventMapper::PlayBackgroundMusic(const std::string& id) {
  const SoundPointer next = Create(id, false);
  if (next == nullptr) return;
  _routines.KillCoroutines(_musicTag);
  _routines.RunCoroutine(ChangeBackgroundMusic(next), _musicTag);
}

// The new music begins when the old one has faded out.
Coroutine AudioSoundEventMapper::ChangeBackgroundMusic(SoundPointer next) {
  if (_music != nullptr) _music->Stop(false);
  while (_music != nullptr && _music->State() != PlaybackState::Stopped) co_yield 0.0f;
  _music = next->Start() ? next : nullptr;
  if (_music == nullptr) LogError("Unable to start background music: " + next->Event().Path);
}

void AudioSoundEventMapper::StopBackgroundMusic(bool immediate) {
  if (_music != nullptr && _music->State() == PlaybackState::Playing) _music->Stop(immediate);
}

Coroutine AudioSoundEventMapper::Maintain(float delay) {
  while (true) {
    std::erase_if(_loops, [](const auto& loop) { return loop.second->State() == PlaybackState::Stopped; });
    co_yield delay;
  }
}

}  // namespace kelpo
