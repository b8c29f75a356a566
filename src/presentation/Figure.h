#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/skeleton/SkeletonAnimation.h"
#include "foundation/TimeSpan.h"

namespace kelpo {

struct RigSide;

// A skeleton in the arena that is told by name what to do. In a template it is {"Name": "Body", "Like":
// "views_figure"}; the view that it belongs to dresses it. Until then, and where it has no such animation, it
// does nothing.
class Figure final : public Component {
 public:
  using Entry = AnimationState::Entry;

  Field<bool> RestsUnseen{this, "RestsUnseen"};  // moves only while a camera shows it

  void Dress(const RigSide& looks);
  bool IsDressed() const { return Animation().HasData(); }
  Skeleton& Body() const { return Animation().Skeleton(); }
  bool Has(std::string_view animation) const;

  // Null when nothing is played. The first returns to the pose that was set up, unless told otherwise, and is
  // sped up when it would take longer than `atMost` seconds.
  Entry PlayOnce(std::string_view animation, int track, float atMost = 0, bool returns = true);
  Entry PlayOnceIfNotPlaying(std::string_view animation, int track);
  Entry Queue(std::string_view animation, int track, bool isLooping);
  // In a loop; goes on if it's the same.
  void SwitchTo(std::string_view animation, int track, float pace = 1);
  Entry GetCurrent(int track) const;
  bool Plays(std::string_view animation, int track) const;
  bool IsBusy(int track) const;  // with any animation

  void SetCurrentToEnd(int track);
  void PoseModelAtTime(float seconds);  // from now on
  void SetAlpha(float alpha);

  void Stop(int track, float mix);
  void StopAnimation(std::string_view animation, int track, float mix);  // only that one
  void StopAllAnimations();
  void Pause(bool isPaused);
  void Reset();  // stands still, as it was set up

  void Appear();                                 // by "appear", if it has that; then it idles
  void Disappear(std::function<void()> isGone);  // by the animation that it has for that, or at once

  // How fast the steps of "walk2" carry it, in units a second, as "walk_ref" shows; else the given speed.
  float StepSpeed(std::string_view walk, float otherwise);

 private:
  void OnUpdate() override;
  SkeletonAnimation& Animation() const;
  bool CheckIfAnimationExists(std::string_view animation);

  std::map<std::string, float, std::less<>> _stepSpeeds;
  std::set<std::string, std::less<>> _missing;
};

// The first skin that isn't the default one; that one if there is no other.
std::string PickSkinName(const SkeletonData& data);

// How long it takes; 0 for nothing.
TimeSpan DurationOf(const Figure::Entry& entry);

}  // namespace kelpo
