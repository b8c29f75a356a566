#include "sounds/AudioSoundLoader.h"

#include <algorithm>
#include <span>
#include <stdexcept>
#include <utility>

#include "engine/assets/TextAsset.h"
#include "foundation/LogManager.h"
#include "resources/LoadTogether.h"

namespace kelpo {

AudioSoundLoader::AudioSoundLoader(ResourceManager& resources, SoundEngine& engine,
                                   ICoroutineManager& routines)
    : _resources(resources), _engine(engine), _routines(routines), _tag(routines.NewCoroutineTag()) {}

AudioSoundLoader::~AudioSoundLoader() {
  _routines.KillCoroutines(_tag);
  while (!_sounds.empty()) Unload(_sounds.begin()->first);
}

void AudioSoundLoader::LoadSounds(const std::string& id, const std::shared_ptr<Notifier>& notifier) {
  const auto [place, isNew] = _sounds.try_emplace(id);
  SoundResource& sound = place->second;
  ++sound.RefsCount;
  if (!isNew) return sound.Loading != nullptr ? sound.Loading->Subscribe(notifier) : notifier->EmptySuccess();

  const auto loading = sound.Loading = _notifiers.GetNotifier();
  loading->Subscribe(notifier);
  const Disposable group = _resources.Load<TextGroupAsset>(
      id, [this, id](const auto& banks) { LoadBanks(id, *banks); }, [this, id] { Fail(id); });
  const auto started = _sounds.find(id);  // missing if the load has already failed
  if (started != _sounds.end() && started->second.Loading == loading) started->second.Group = group;
}

void AudioSoundLoader::LoadSounds(const std::vector<std::string>& ids,
                                  const std::shared_ptr<Notifier>& notifier) {
  LoadTogether(ids, notifier, _notifiers,
               {.Load = [this](const std::string& id, const auto& part) { LoadPart(id, part); },
                .Unload = [this](const std::string& id) { UnloadSounds(id); },
                .SizeOf = [](const std::string&) { return 1.0f; },
                .Owner = _alive});
}

// Unloads the sound again if `part` is disposed while it is loading.
void AudioSoundLoader::LoadPart(const std::string& id, const std::shared_ptr<Notifier>& part) {
  LoadSounds(id, part);
  if (part->IsDisposed()) return;
  part->OnDisposed([this, id, weak = std::weak_ptr(_sounds.at(id).Loading)] {
    const auto loading = weak.lock();
    const auto sound = _sounds.find(id);
    if (loading != nullptr && sound != _sounds.end() && sound->second.Loading == loading) UnloadSounds(id);
  });
}

void AudioSoundLoader::LoadBanks(const std::string& id, const TextGroupAsset& group) {
  SoundResource& sound = _sounds.at(id);
  try {
    for (const TextAsset& bank : group.TextAssets) {
      const auto bytes = std::as_bytes(std::span(bank.Text));
      _engine.LoadBank(bank.Name, {bytes.begin(), bytes.end()});
      sound.Banks.push_back(bank.Name);
    }
  } catch (const std::exception& error) {
    Error(LogOf<AudioSoundLoader>(), "Failed to load resource with id: " + id, error);
    return Fail(id);
  }
  _routines.RunCoroutine(WaitForBanks(id, sound.Loading), _tag);
}

Coroutine AudioSoundLoader::WaitForBanks(std::string id, std::shared_ptr<Notifier> loading) {
  while (true) {
    co_yield 0.0f;
    const auto place = _sounds.find(id);
    if (place == _sounds.end() || place->second.Loading != loading) co_return;  // unloaded meanwhile
    SoundResource& sound = place->second;
    try {
      if (!AreLoaded(sound)) continue;
    } catch (const std::exception& error) {
      Error(LogOf<AudioSoundLoader>(), "Failed to load resource with id: " + id, error);
      Fail(id);
      co_return;
    }
    sound.Group = {};
    std::exchange(sound.Loading, nullptr)->EmptySuccess();
    co_return;
  }
}

bool AudioSoundLoader::AreLoaded(const SoundResource& sound) const {
  for (const std::string& bank : sound.Banks) {
    const auto state = _engine.StateOf(bank);
    if (state == SoundEngine::BankState::Failed) throw std::runtime_error(_engine.ErrorOf(bank));
    if (state == SoundEngine::BankState::Loading) return false;
  }
  return true;
}

void AudioSoundLoader::Fail(const std::string& id) {
  const auto waiting = std::exchange(_sounds.at(id).Loading, nullptr);
  Unload(id);
  waiting->Fail();
}

void AudioSoundLoader::UnloadSounds(const std::string& id) {
  const auto sound = _sounds.find(id);
  if (sound != _sounds.end() && --sound->second.RefsCount == 0) Unload(id);
}

void AudioSoundLoader::UnloadSounds(const std::vector<std::string>& ids) {
  for (const std::string& id : Distinct(ids)) UnloadSounds(id);
}

void AudioSoundLoader::Unload(const std::string& id) {
  const auto sound = _sounds.extract(id);
  for (const std::string& bank : sound.mapped().Banks) _engine.UnloadBank(bank);
  if (sound.mapped().Loading != nullptr) sound.mapped().Loading->Dispose();
}

}  // namespace kelpo
