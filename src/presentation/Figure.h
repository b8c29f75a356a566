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

// A skeleton in the arena that plays animations by their names. In a template it is {"Name": "Body", "Like":
// "views_figure"}; its view then calls Dress. Before that, and for animations that it doesn't have, all calls
// do nothing.
class Figure final : public Component {
 public:
  using Entry = AnimationState::Entry;

  // While no camera shows it, it stands still as soon as its animation is complete.
  Field<bool> PausesWhileInvisible{this, "PausesWhileInvisible"};

  SkeletonAnimation& Animation() const;
  void Dress(const RigSide& looks);  // sets its skeleton and skin
  bool IsDressed() const { return Animation().HasData(); }
  Skeleton& Body() const { return Animation().Skeleton(); }
  bool Has(std::string_view animation) const;

  // Return null if nothing is played. After PlayOnce the figure goes back to its setup pose if `returns` is
  // true. If the animation takes longer than `atMost` seconds, it is sped up; 0: no limit.
  Entry PlayOnce(std::string_view animation, int track, float atMost = 0, bool returns = true);
  Entry PlayOnceIfNotPlaying(std::string_view animation, int track);
  Entry Queue(std::string_view animation, int track, bool isLooping);
  // Plays it in a loop. If it is playing already, it goes on with the new pace.
  void SwitchTo(std::string_view animation, int track, float pace = 1);
  Entry GetCurrent(int track) const;
  bool Plays(std::string_view animation, int track) const;
  bool IsBusy(int track) const;  // plays an animation that isn't complete

  void SetCurrentToEnd(int track);
  void PoseModelAtTime(float seconds);  // advances the animations by `seconds`, and updates the pose
  void SetAlpha(float alpha);

  void Stop(int track, float mix);
  void StopAnimation(std::string_view animation, int track, float mix);  // only if it is playing this one
  void StopAllAnimations();
  void Pause(bool isPaused);
  void Reset();  // stops all animations and goes back to the setup pose

  void Appear();                               // plays "appear", then loops "idle"; either may be missing
  void Disappear(std::function<void()> done);  // plays the animation for that, if any, then calls `done`

  // The speed at which the steps of the animation `walk` match the ground, in units per second. It is
  // measured from the animation "walk_ref" (also for "walk2"); `otherwise` if there is none.
  float StepSpeed(std::string_view walk, float otherwise);

 private:
  void OnUpdate() override;
  bool CheckIfAnimationExists(std::string_view animation);

  std::map<std::string, float, std::less<>> _stepSpeeds;
  std::set<std::string, std::less<>> _missing;
};

// The first skin that isn't "default"; "default" if there is no other.
std::string PickSkinName(const SkeletonData& data);

// How long the animation takes at its pace; 0 for null.
TimeSpan DurationOf(const Figure::Entry& entry);

}  // namespace kelpo
