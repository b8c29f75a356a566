#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

#include "engine/sound/SoundBank.h"
#include "engine/sound/Speaker.h"
#include "engine/stage/Handle.h"
#include "foundation/Vector2.h"

namespace kelpo {

class SceneObject;

enum class PlaybackState { Playing, Sustaining, Stopped, Stopping };  // sustaining: waiting for its cue

// One playback of a sound event. It's timed by the stage's clock, so it's the same with and without a
// speaker. It goes on playing when nobody holds it any more.
class Sound {
 public:
  // If the event has several takes, `take` is the index of the one to play first.
  Sound(std::shared_ptr<const SoundEvent> event, std::shared_ptr<Speaker> speaker, std::size_t take);
  ~Sound() { Silence(); }
  Sound(const Sound&) = delete;
  Sound& operator=(const Sound&) = delete;

  const SoundEvent& Event() const { return *_event; }
  PlaybackState State() const { return _state; }

  // Start returns false if the event's bank has been unloaded, Stop if the sound isn't playing.
  bool Start();
  bool Stop(bool isAtOnce);

  void SetParameter(std::string_view name, float value);  // ignored if the event has no such parameter
  void TriggerCue();                                      // ignored unless the event waits for its cue

  // For events in space: sets a fixed position, or follows an object until that is destroyed.
  void PlaceAt(Vector2 position) { _position = position; }
  void Follow(Handle<SceneObject> object) { _followed = object; }

 private:
  friend class SoundEngine;

  struct Voice {
    const SoundEvent::Part* Part;
    const kelpo::Sample* Sample;  // null: silence
    float Left;                   // seconds
    bool IsNew = true;
    int Channel = Speaker::NoChannel;
  };

  // How loud it is for each ear.
  struct Loudness {
    float Left = 0, Right = 0;
    float Loudest() const { return std::max(Left, Right); }
    friend auto operator<=>(const Loudness&, const Loudness&) = default;
  };

  // The non-looping sounds of one event in this frame.
  struct SoundsOfEvent {
    std::vector<float> Heard;
    std::set<Loudness> BeganNow;
  };

  // The engine calls both at the end of each frame. Advance ends the voices whose time is over. UpdateVolume
  // starts new ones, unless too many of the event are heard already, and sets their volume.
  void Advance(float deltaTime);
  void UpdateVolume(const std::optional<Vector2>& listener, bool isMuted, SoundsOfEvent& others);
  bool MayBeHeard(SoundsOfEvent& others) const;
  void Play(const SoundEvent::Part& part);
  void Silence();
  void OnBankUnloaded() { Stop(false), _isBankUnloaded = true; }

  std::shared_ptr<const SoundEvent> _event;
  std::shared_ptr<Speaker> _speaker;
  std::size_t _take;
  PlaybackState _state = PlaybackState::Stopped;
  bool _isBankUnloaded = false;
  float _parameter = 0;
  float _fade = 0;  // seconds until it has stopped
  std::vector<Voice> _voices;
  Vector2 _position;
  Handle<SceneObject> _followed;
  Loudness _loudness;
};

}  // namespace kelpo
