#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/SoundEngine.h"
#include "foundation/ICoroutineManager.h"
#include "resources/ResourceManager.h"

namespace kelpo {

struct TextGroupAsset;

// Loads sounds into the sound engine. A sound resource is a group of banks, with a reference count. For the
// main thread.
class AudioSoundLoader {
 public:
  // All of them must outlive the loader.
  AudioSoundLoader(ResourceManager& resources, SoundEngine& engine, ICoroutineManager& routines);
  ~AudioSoundLoader();
  AudioSoundLoader(const AudioSoundLoader&) = delete;
  AudioSoundLoader& operator=(const AudioSoundLoader&) = delete;

  // Each successful load must be matched by one call of UnloadSounds. This may also come before the load has
  // ended, and then cancels it.
  void LoadSounds(const std::string& resourceId, const std::shared_ptr<Notifier>& notifier);
  // The same for several: all of them are loaded, or none. To cancel it, dispose the notifier.
  void LoadSounds(const std::vector<std::string>& resourceIds, const std::shared_ptr<Notifier>& notifier);
  void UnloadSounds(const std::string& resourceId);
  void UnloadSounds(const std::vector<std::string>& resourceIds);  // duplicates count once

 private:
  struct SoundResource {
    std::shared_ptr<Notifier> Loading;  // informs all callers that wait; null: loaded
    int RefsCount = 0;
    Disposable Group = {};  // until the banks are loaded
    std::vector<std::string> Banks = {};
  };

  void LoadPart(const std::string& id, const std::shared_ptr<Notifier>& part);
  void LoadBanks(const std::string& id, const TextGroupAsset& group);
  Coroutine WaitForBanks(std::string id, std::shared_ptr<Notifier> loading);
  bool AreLoaded(const SoundResource& sound) const;  // throws if a bank has failed
  void Fail(const std::string& id);
  void Unload(const std::string& id);

  ResourceManager& _resources;
  SoundEngine& _engine;
  ICoroutineManager& _routines;
  const std::uint64_t _tag;
  NotifierPool _notifiers;
  std::map<std::string, SoundResource> _sounds;
  const std::shared_ptr<int> _alive = std::make_shared<int>();
};

}  // namespace kelpo
