#include "engine/skeleton/SkeletonAnimation.h"

#include <stdexcept>

#include "engine/stage/Clock.h"

namespace kelpo {

SkeletonAnimation::Player::Player(const SkeletonAnimation& owner) : Skeleton(owner.Data), State(owner.Data) {
  if (!owner.Skin->empty()) Skeleton.SetSkin(owner.Skin());
  Skeleton.SetUp();
  if (!owner.Animation->empty()) State.Set(0, owner.Animation(), true);
  State.Apply(Skeleton);
}

SkeletonAnimation::Player& SkeletonAnimation::Get() {
  if (!HasData()) throw std::logic_error("The animation has no skeleton.");
  if (!_player) _player.emplace(*this);
  return *_player;
}

void SkeletonAnimation::OnAnimate() {
  if (!HasData()) return;
  if (SkipsFrame) {
    State().Update(Time().Delta);
  } else {
    Advance(Time().Delta);
  }
}

void SkeletonAnimation::Advance(float seconds) {
  State().Update(seconds);  // a Completed callback may change all of it
  State().Apply(Skeleton());
}

}  // namespace kelpo
