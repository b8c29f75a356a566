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

// An event as it's being played. What it does follows from the clock of the stage, so it's the same with
// and without a speaker. It plays on when nobody holds it any more.
class Sound {
 public:
  // Where there are several takes it begins with that one.
  Sound(std::shared_ptr<const SoundEvent> event, std::shared_ptr<Speaker> speaker, std::size_t take);
  ~Sound() { Silence(); }
  Sound(const Sound&) = delete;
  Sound& operator=(const Sound&) = delete;

  const SoundEvent& Event() const { return *_event; }
  PlaybackState State() const { return _state; }

  // Both are false when there is nothing to do, or when its bank is gone.
  bool Start();
  bool Stop(bool isAtOnce);

  void SetParameter(std::string_view name, float value);  // events ignore others than their own
  void TriggerCue();                                      // only while it waits for one

  // For events in space: a fixed place, or that of an object for as long as it's there.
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

  // Sounds of the same event that don't loop.
  struct Company {
    std::vector<float> Heard;
    std::set<Loudness> BeganNow;
  };

  // At the end of a frame. What began in it is heard from now on, as loud as it should be, if there is room
  // among those that sound already.
  void Advance(float deltaTime);
  void Hear(const std::optional<Vector2>& listener, bool isMuted, Company& company);
  bool TakeRoom(Company& company) const;
  void Play(const SoundEvent::Part& part);
  void Silence();
  void Vanish() { Silence(), _isGone = true; }

  std::shared_ptr<const SoundEvent> _event;
  std::shared_ptr<Speaker> _speaker;
  std::size_t _take;
  PlaybackState _state = PlaybackState::Stopped;
  bool _isGone = false;
  float _parameter = 0;
  float _fade = 0;  // seconds until it has stopped
  std::vector<Voice> _voices;
  Vector2 _position;
  Handle<SceneObject> _followed;
  Loudness _loudness;
};

}  // namespace kelpo
