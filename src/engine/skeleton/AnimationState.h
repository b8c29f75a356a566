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
  std::shared_ptr<const SkeletonClip> Clip;  // null: it moves nothing
  bool IsLooping = false;
  float TimeScale = 1;
  float Alpha = 1;        // its weight over the lower tracks, 0 to 1
  float MixDuration = 0;  // seconds of cross-fade from the track's previous entry
  // Seconds since it started; keeps growing after the end. In a loop, it stays between one and two durations
  // after the first round.
  float Time = 0;

  // Called when the animation has reached its end; each time, if it loops.
  std::function<void()> Completed;

  float Duration() const { return Clip != nullptr ? Clip->Duration : 0; }
  bool IsComplete() const { return Time >= Duration(); }
  bool Shows(std::string_view animation) const { return Clip != nullptr && Clip->Name == animation; }

 private:
  friend class AnimationState;

  float ClipTime() const;
  bool Advance(float deltaTime);  // returns true when this step reaches the end

  float _mixTime = 0;
  bool _isOver = false;                   // the next entry may start
  std::shared_ptr<TrackEntry> _previous;  // the entry that this one cross-fades from; null when that's done
  std::shared_ptr<TrackEntry> _next;
};

// Plays animations on numbered tracks and blends them into a pose. A higher track overrides what the lower
// ones move; whatever no track moves is in the setup pose. After ClearAll, the last pose stays.
class AnimationState {
 public:
  using Entry = std::shared_ptr<TrackEntry>;

  explicit AnimationState(std::shared_ptr<const SkeletonData> data) : _data(std::move(data)) {}

  float TimeScale = 1;

  // Start an animation at once and drop what was queued on the track. An unknown animation throws.
  Entry Set(int track, std::string_view animation, bool isLooping);
  Entry SetEmpty(int track, float mixDuration);

  // Start an animation after the track's last one, which plays to its end first, even if it loops. Without
  // any, it starts at once.
  Entry Add(int track, std::string_view animation, bool isLooping);
  Entry AddEmpty(int track, float mixDuration);

  Entry Current(int track) const;  // null when there is none
  void Clear(int track);
  void ClearAll() { _tracks.clear(); }

  void Update(float deltaTime);
  void Apply(Skeleton& skeleton);

 private:
  static constexpr std::size_t MaxMixes = 4;  // cross-fades at once on a track; older entries are dropped

  Entry Make(std::string_view animation, bool isLooping) const;
  Entry Start(int track, Entry entry);
  Entry Queue(int track, Entry entry);
  float MixInto(const TrackEntry* from, const TrackEntry& to) const;
  static void TakeOver(Entry& current, Entry next);
  Entry& Track(int track);
  void Blend(const TrackEntry& entry, std::vector<float>& pose, std::size_t depth);

  std::shared_ptr<const SkeletonData> _data;
  std::vector<Entry> _tracks;
  std::vector<float> _replaced[MaxMixes];  // scratch poses of the entries that fade out
};

}  // namespace kelpo
