#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/skeleton/AnimationState.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/stage/Component.h"

namespace kelpo {

// A skeleton on an object, and the animations that it plays. They go on whether it is drawn or not; a
// SkeletonRenderer shows it in the world.
class SkeletonAnimation final : public Component {
 public:
  Field<std::shared_ptr<const SkeletonData>> Data{this, "Data", nullptr, &SkeletonAnimation::Change};
  Field<std::string> Skin{this, "Skin", "", &SkeletonAnimation::Change};  // the initial one
  // The initial animation, which plays in a loop.
  Field<std::string> Animation{this, "Animation", "", &SkeletonAnimation::Change};

  bool HasData() const { return Data() != nullptr; }

  // Both are created anew when a field changes, so don't keep references. Without data they throw.
  class Skeleton& Skeleton() { return Get().Skeleton; }
  AnimationState& State() { return Get().State; }

  // Advances the animations by `seconds` and updates the pose.
  void Advance(float seconds);

  // While true, time goes on but the pose isn't updated: that spares slow devices the work.
  bool SkipsFrame = false;

 private:
  struct Player {
    explicit Player(const SkeletonAnimation& owner);

    class Skeleton Skeleton;
    AnimationState State;
  };

  void OnAnimate() override;
  void Change() { _player.reset(); }
  Player& Get();

  std::optional<Player> _player;
};

}  // namespace kelpo
