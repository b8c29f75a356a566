#include "engine/skeleton/AnimationState.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace kelpo {

namespace {

// Turns angles in the shorter direction.
void MixAngles(const float* from, float* to, std::size_t count, float part) {
  for (std::size_t i = 0; i < count; ++i) {
    const float turn = to[i] - from[i];
    to[i] = from[i] + (turn - 360 * std::nearbyint(turn / 360)) * part;
  }
}

void Mix(const float* from, float* to, std::size_t count, float part) {
  for (std::size_t i = 0; i < count; ++i) to[i] = from[i] + (to[i] - from[i]) * part;
}

// The last key up to this time, or null.
template <typename Key>
const Key* KeyAt(const std::vector<Key>& keys, float time) {
  const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                     [](float at, const Key& key) { return at < key.Time; });
  return next == keys.begin() ? nullptr : &next[-1];
}

}  // namespace

float TrackEntry::ClipTime() const {
  const float duration = Duration();
  return IsLooping && duration > 0 ? std::fmod(Time, duration) : std::clamp(Time, 0.0f, duration);
}

AnimationState::Entry AnimationState::Make(std::string_view animation, bool isLooping) const {
  auto entry = std::make_shared<TrackEntry>();
  entry->Clip = _data->FindClip(animation);
  entry->IsLooping = isLooping;
  if (entry->Clip == nullptr) {
    throw std::runtime_error(fmt::format("There is no animation \"{}\" in \"{}\".", animation, _data->Name));
  }
  return entry;
}

AnimationState::Entry& AnimationState::Track(int track) {
  const auto index = static_cast<std::size_t>(track);
  if (index >= _tracks.size()) _tracks.resize(index + 1);
  return _tracks[index];
}

AnimationState::Entry AnimationState::Current(int track) const {
  const auto index = static_cast<std::size_t>(track);
  return index < _tracks.size() ? _tracks[index] : nullptr;
}

void AnimationState::Clear(int track) { Track(track) = nullptr; }

AnimationState::Entry AnimationState::Set(int track, std::string_view animation, bool isLooping) {
  return Start(track, Make(animation, isLooping));
}

AnimationState::Entry AnimationState::SetEmpty(int track, float mixDuration) {
  const Entry entry = Start(track, std::make_shared<TrackEntry>());
  entry->MixDuration = mixDuration;
  return entry;
}

AnimationState::Entry AnimationState::Add(int track, std::string_view animation, bool isLooping) {
  return Queue(track, Make(animation, isLooping));
}

AnimationState::Entry AnimationState::AddEmpty(int track, float mixDuration) {
  const Entry entry = Queue(track, std::make_shared<TrackEntry>());
  entry->MixDuration = mixDuration;
  return entry;
}

AnimationState::Entry AnimationState::Start(int track, Entry entry) {
  Entry& current = Track(track);
  if (current != nullptr) current->_next = nullptr;
  entry->MixDuration = MixInto(current.get(), *entry);
  TakeOver(current, entry);
  return entry;
}

AnimationState::Entry AnimationState::Queue(int track, Entry entry) {
  if (Track(track) == nullptr) return Start(track, std::move(entry));
  TrackEntry* last = Track(track).get();
  while (last->_next != nullptr) last = last->_next.get();
  entry->MixDuration = MixInto(last, *entry);
  last->_next = entry;
  return entry;
}

float AnimationState::MixInto(const TrackEntry* from, const TrackEntry& to) const {
  if (from == nullptr || from->Clip == nullptr || to.Clip == nullptr) return _data->DefaultMix;
  return _data->MixBetween(from->Clip->Name, to.Clip->Name);
}

void AnimationState::TakeOver(Entry& current, Entry next) {
  next->_previous = std::exchange(current, next);
  TrackEntry* last = next.get();
  for (std::size_t i = 0; i < MaxMixes && last != nullptr; ++i) last = last->_previous.get();
  if (last != nullptr) last->_previous = nullptr;
}

bool TrackEntry::Advance(float deltaTime) {
  const float duration = Duration();
  const float before = Time;
  Time += deltaTime * TimeScale;
  _mixTime += deltaTime;
  if (_mixTime >= MixDuration) _previous = nullptr;
  if (!IsLooping || duration <= 0) return !std::exchange(_isOver, Time >= duration) && _isOver;
  _isOver = std::floor(before / duration) != std::floor(Time / duration);
  // After days in a menu, a float that kept growing would be too coarse for the time of a frame.
  if (Time >= 2 * duration) Time = duration + std::fmod(Time, duration);
  return _isOver;
}

void AnimationState::Update(float deltaTime) {
  deltaTime *= TimeScale;
  std::vector<Entry> complete;
  for (Entry& current : _tracks) {
    if (current == nullptr) continue;
    for (TrackEntry* old = current->_previous.get(); old != nullptr; old = old->_previous.get())
      old->Advance(deltaTime);

    for (float left = deltaTime;;) {
      if (current->Advance(left)) complete.push_back(current);
      if (!current->_isOver || current->_next == nullptr) break;

      // The rest of the time step belongs to the next entry.
      const float rest = current->IsLooping ? current->ClipTime() : current->Time - current->Duration();
      left = current->TimeScale > 0 ? std::min(rest / current->TimeScale, left) : 0;
      TakeOver(current, std::exchange(current->_next, nullptr));
    }
  }
  // The callbacks come last, because they may do anything, even destroy this object.
  for (const Entry& entry : complete) {
    if (const auto completed = entry->Completed) completed();
  }
}

void AnimationState::Apply(Skeleton& skeleton) {
  const auto isPlaying = [](const Entry& entry) { return entry != nullptr; };
  if (std::any_of(_tracks.begin(), _tracks.end(), isPlaying)) skeleton.BeginPose();
  for (const Entry& entry : _tracks) {
    if (entry == nullptr) continue;
    Blend(*entry, skeleton._pose, 0);
    if (entry->Clip == nullptr) continue;
    const float time = entry->ClipTime();
    for (const auto& curve : entry->Clip->Attachments) {
      if (const auto* key = KeyAt(curve.Keys, time)) skeleton.Show(curve.Slot, key->Attachment);
    }
    if (const auto* key = KeyAt(entry->Clip->Orders, time)) skeleton.ChangeOrder(key->Changes);
  }
  skeleton.PlaceBones();
}

// Applies an entry to `pose`, which holds the result of the lower tracks.
void AnimationState::Blend(const TrackEntry& entry, std::vector<float>& pose, std::size_t depth) {
  const bool isMixing = entry._previous != nullptr && entry._mixTime < entry.MixDuration && depth < MaxMixes;
  if (isMixing) {
    _replaced[depth] = pose;
    Blend(*entry._previous, _replaced[depth], depth + 1);
  }

  const std::size_t angles = _data->Bones.size();
  if (entry.Clip != nullptr) {
    const float time = entry.ClipTime();
    for (const SkeletonClip::Curve& curve : entry.Clip->Curves) {
      float value = entry.Clip->Sample(curve, time);
      float& target = pose[_data->IndexInPose(curve.Number, curve.Target)];
      if (entry.Alpha < 1) {
        (curve.Number == PoseNumber::Angle ? MixAngles : Mix)(&target, &value, 1, entry.Alpha);
      }
      target = value;
    }
  }
  if (isMixing) {
    const float* from = _replaced[depth].data();
    const float part = entry._mixTime / entry.MixDuration;
    MixAngles(from, pose.data(), angles, part);
    Mix(from + angles, pose.data() + angles, pose.size() - angles, part);
  }
}

}  // namespace kelpo
