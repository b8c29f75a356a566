#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/skeleton/AnimationState.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/stage/Component.h"

namespace kelpo {

// A skeleton on an object, and what it plays. It moves whether it is drawn or not; a SkeletonRenderer
// shows it in the world.
class SkeletonAnimation final : public Component {
 public:
  Field<std::shared_ptr<const SkeletonData>> Data{this, "Data", nullptr, &SkeletonAnimation::Change};
  Field<std::string> Skin{this, "Skin", "", &SkeletonAnimation::Change};            // at first
  Field<std::string> Animation{this, "Animation", "", &SkeletonAnimation::Change};  // looping, at first

  bool HasData() const { return Data() != nullptr; }

  // Both are made anew when one of the fields changes. Without data they are an error.
  class Skeleton& Skeleton() { return Get().Skeleton; }
  AnimationState& State() { return Get().State; }

  // Goes on by so many seconds at once, and takes the pose.
  void Advance(float seconds);

  // It goes on but keeps its pose, to spare a slow device the work.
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
