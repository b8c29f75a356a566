#include "engine/sound/Sound.h"

#include <algorithm>
#include <utility>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"

namespace kelpo {

Sound::Sound(std::shared_ptr<const SoundEvent> event, std::shared_ptr<Speaker> speaker, std::size_t take)
    : _event(std::move(event)), _speaker(std::move(speaker)), _take(take) {}

bool Sound::Start() {
  if (_isBankUnloaded) return false;
  Silence();
  _state = _event->WaitsForCue ? PlaybackState::Sustaining : PlaybackState::Playing;
  if (_state == PlaybackState::Playing) Play(_event->PartFor(_parameter));
  return true;
}

bool Sound::Stop(bool isAtOnce) {
  if (_state == PlaybackState::Stopped) return false;
  if (isAtOnce || _event->FadeOut <= 0) {
    Silence();
  } else if (_state != PlaybackState::Stopping) {
    std::erase_if(_voices, [](const Voice& voice) { return voice.IsNew; });  // not heard yet, so never heard
    _state = PlaybackState::Stopping;
    _fade = _event->FadeOut;
    for (const Voice& voice : _voices) _speaker->FadeOut(voice.Channel, _fade);
  }
  return true;
}

void Sound::SetParameter(std::string_view name, float value) {
  if (name != _event->Parameter) return;
  _parameter = value;
  if (_state != PlaybackState::Playing) return;

  // An endless part (a loop or silence) gives way to the part for the new value.
  const SoundEvent::Part& part = _event->PartFor(value);
  const auto over = std::find_if(_voices.begin(), _voices.end(), [&part](const Voice& voice) {
    return voice.Left == Mathf::Infinity && voice.Part != &part;
  });
  if (over == _voices.end()) return;
  _speaker->Free(over->Channel);
  _voices.erase(over);
  if (_event->WaitsForCue) {
    _state = PlaybackState::Sustaining;
  } else {
    Play(part);
  }
}

// A part that plays once goes on while the event already waits for the next cue, so shots can overlap.
void Sound::TriggerCue() {
  if (_state != PlaybackState::Sustaining) return;
  const SoundEvent::Part& part = _event->PartFor(_parameter);
  if (!part.Takes.empty() && part.IsLooping) _state = PlaybackState::Playing;
  Play(part);
}

void Sound::Play(const SoundEvent::Part& part) {
  const Sample* sample = part.Takes.empty() ? nullptr : part.Takes[_take++ % part.Takes.size()].get();
  if (sample == nullptr && _event->WaitsForCue) return;
  const bool isEndless = sample == nullptr || part.IsLooping;
  _voices.push_back({&part, sample, isEndless ? Mathf::Infinity : sample->Duration()});
}

void Sound::Advance(float deltaTime) {
  std::erase_if(_voices, [&](Voice& voice) {
    if (voice.IsNew || (voice.Left -= deltaTime) > 0) return false;
    _speaker->Free(voice.Channel);
    return true;
  });
  const bool hasFaded = _state == PlaybackState::Stopping && (_fade -= deltaTime) <= 0;
  if (hasFaded || (_state == PlaybackState::Playing && _voices.empty())) Silence();
}

void Sound::UpdateVolume(const std::optional<Vector2>& listener, bool isMuted, SoundsOfEvent& others) {
  Loudness loudness{_event->Volume, _event->Volume};
  if (_event->IsInSpace) {
    if (_followed) _position = _followed->Transform().FlatPosition();
    const Vector2 away = listener ? _position - *listener : Vector2{_event->Far, 0};
    const float part = Mathf::InverseLerp(_event->Far, _event->Near, away.Magnitude());
    const float side = away.x / _event->Far;  // -1 to 1 while it can be heard
    loudness = {_event->Volume * part * Mathf::Clamp01(1 - side),
                _event->Volume * part * Mathf::Clamp01(1 + side)};
  }
  if (isMuted) loudness = {};
  const bool isChanged = loudness != _loudness;
  _loudness = loudness;
  for (Voice& voice : _voices) {
    const bool isNew = std::exchange(voice.IsNew, false);
    const bool isLooping = voice.Part->IsLooping;
    if (isNew && voice.Sample != nullptr && (isLooping || MayBeHeard(others)))
      voice.Channel = _speaker->Play(*voice.Sample, isLooping);
    if (isNew || isChanged) _speaker->SetVolume(voice.Channel, loudness.Left, loudness.Right);
    if (!isLooping && voice.Channel != Speaker::NoChannel) others.Heard.push_back(loudness.Loudest());
  }
}

// A hit can be reported twice, and the same sound twice from the same place would only be louder. The limit
// is for many zombies nearby, and for events that arrive together after a pause of the network: all of their
// sounds together would be far too loud.
bool Sound::MayBeHeard(SoundsOfEvent& others) const {
  const auto isAsLoud = [this](float other) { return other >= _loudness.Loudest(); };
  return others.BeganNow.insert(_loudness).second &&
         std::ranges::count_if(others.Heard, isAsLoud) < _event->MaxAtOnce;
}

void Sound::Silence() {
  for (const Voice& voice : _voices) _speaker->Free(voice.Channel);
  _voices.clear();
  _state = PlaybackState::Stopped;
}

}  // namespace kelpo
