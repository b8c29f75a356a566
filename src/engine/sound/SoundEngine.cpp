#include "engine/sound/SoundEngine.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

using Events = std::vector<std::shared_ptr<const SoundEvent>>;

SoundEngine::SoundEngine(Stage& stage)
    : _stage(stage), _speaker(std::make_shared<Speaker>()), _worker(stage.LoadsInBackground ? 1 : 0) {
  stage.Every(FrameStep::FrameEnd, [this] { Update(); });
}

void SoundEngine::LoadBank(const std::string& name, std::vector<std::byte> file) {
  if (_banks.contains(name))
    throw std::runtime_error(fmt::format("The sound bank \"{}\" is loaded already.", name));
  _banks[name].Reading = LoadOn<Events>(
      _worker, [name, file = std::move(file)](std::atomic<float>&) { return ReadBank(file, name); });
}

SoundEngine::BankState SoundEngine::StateOf(const std::string& name) const {
  const auto bank = _banks.find(name);
  if (bank == _banks.end()) return BankState::Absent;
  if (bank->second.Reading != nullptr) return BankState::Loading;
  return bank->second.Error.empty() ? BankState::Loaded : BankState::Failed;
}

std::string SoundEngine::ErrorOf(const std::string& name) const {
  const auto bank = _banks.find(name);
  return bank == _banks.end() ? "" : bank->second.Error;
}

void SoundEngine::UnloadBank(const std::string& name) {
  const auto bank = _banks.find(name);
  if (bank == _banks.end()) return;
  for (const auto& event : bank->second.Events) {
    for (const auto& sound : _sounds) {
      if (&sound->Event() == event.get()) sound->OnBankUnloaded();
    }
  }
  _banks.erase(bank);
}

std::shared_ptr<const SoundEvent> SoundEngine::FindEvent(const std::string& pathOrId) const {
  const auto id = Id128::Parse(pathOrId);
  for (const auto& [name, bank] : _banks) {
    for (const auto& event : bank.Events) {
      if (id ? event->Id == *id : event->Path == pathOrId) return event;
    }
  }
  return nullptr;
}

std::shared_ptr<Sound> SoundEngine::Create(std::shared_ptr<const SoundEvent> event) {
  return _sounds.emplace_back(std::make_shared<Sound>(std::move(event), _speaker, _created++));
}

bool SoundEngine::StopBus(const std::string& bus) {
  const auto isOn = [&bus](const SoundEvent& event) { return bus == "bus:/" || event.Bus == bus; };
  for (const auto& sound : _sounds) {
    if (isOn(sound->Event())) sound->Stop(true);
  }
  return std::any_of(_banks.begin(), _banks.end(), [&](const auto& bank) {
    const Events& events = bank.second.Events;
    return std::any_of(events.begin(), events.end(), [&](const auto& event) { return isOn(*event); });
  });
}

void SoundEngine::SetMuted(const std::string& bus, bool isMuted) {
  if (isMuted) {
    _muted.insert(bus);
  } else {
    _muted.erase(bus);
  }
}

void SoundEngine::Update() {
  for (auto& [name, bank] : _banks) {
    if (bank.Reading == nullptr || !bank.Reading->IsDone()) continue;
    try {
      bank.Events = bank.Reading->Result();
    } catch (const std::exception& error) {
      bank.Error = error.what();
    }
    bank.Reading = nullptr;
  }
  const auto isRead = [](const auto& bank) { return bank.second.Reading == nullptr; };
  if (std::ranges::all_of(_banks, isRead)) _speaker->ReplaceLostDevice(std::chrono::steady_clock::now());

  std::optional<Vector2> listener;
  if (_listener) listener = _listener->Transform().FlatPosition();
  std::map<const SoundEvent*, Sound::SoundsOfEvent> soundsByEvent;
  for (const auto& sound : _sounds) {
    sound->Advance(_stage.Clock.UnscaledDelta);
    sound->UpdateVolume(listener, IsMuted(sound->Event().Bus), soundsByEvent[&sound->Event()]);
  }
  std::erase_if(_sounds, [](const std::shared_ptr<Sound>& sound) {
    return sound->State() == PlaybackState::Stopped && sound.use_count() == 1;
  });
}

}  // namespace kelpo
