#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonData.h"

namespace kelpo {

// An animation on its track.
class TrackEntry {
 public:
  std::shared_ptr<const SkeletonClip> Clip;  // null: the setup pose
  bool IsLooping = false;
  float TimeScale = 1;
  float Alpha = 1;        // how much of it shows, over the tracks below
  float MixDuration = 0;  // seconds in which it takes over from what its track showed before
  float Time = 0;         // on this track; it goes on growing when the animation loops or stands still

  // Called when the animation has reached its end; each time, if it loops.
  std::function<void()> Completed;

  float Duration() const { return Clip != nullptr ? Clip->Duration : 0; }
  bool IsComplete() const { return Time >= Duration(); }
  bool Shows(std::string_view animation) const { return Clip != nullptr && Clip->Name == animation; }

 private:
  friend class AnimationState;

  float ClipTime() const;
  bool Advance(float deltaTime);  // true when it comes to its end

  float _mixTime = 0;
  bool _isOver = false;                   // its next one may begin
  std::shared_ptr<TrackEntry> _previous;  // while this takes over from it
  std::shared_ptr<TrackEntry> _next;
};

// Plays animations on numbered tracks and makes a pose of them. What a higher track moves hides what
// the lower ones do there; all that no track moves is as set up. A track without an animation has no
// say, and without any the last pose stays.
class AnimationState {
 public:
  using Entry = std::shared_ptr<TrackEntry>;

  explicit AnimationState(std::shared_ptr<const SkeletonData> data) : _data(std::move(data)) {}

  float TimeScale = 1;

  // At once, in place of whatever was to come on this track. An unknown animation is an error.
  Entry Set(int track, std::string_view animation, bool isLooping);
  Entry SetEmpty(int track, float mixDuration);

  // When what was queued last is complete; a looping animation finishes its round.
  Entry Add(int track, std::string_view animation, bool isLooping);
  Entry AddEmpty(int track, float mixDuration);

  Entry Current(int track) const;  // null when there is none
  void Clear(int track);
  void ClearAll() { _tracks.clear(); }

  void Update(float deltaTime);
  void Apply(Skeleton& skeleton);

 private:
  static constexpr std::size_t MaxMixes = 4;  // more at once nobody sees

  Entry Make(std::string_view animation, bool isLooping) const;
  Entry Start(int track, Entry entry);
  Entry Queue(int track, Entry entry);
  float MixInto(const TrackEntry* from, const TrackEntry& to) const;
  static void TakeOver(Entry& current, Entry next);
  Entry& Track(int track);
  void Blend(const TrackEntry& entry, std::vector<float>& pose, std::size_t depth);

  std::shared_ptr<const SkeletonData> _data;
  std::vector<Entry> _tracks;
  std::vector<float> _replaced[MaxMixes];  // poses of entries that are being replaced
};

}  // namespace kelpo
