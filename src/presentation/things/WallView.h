#pragma once

#include <vector>

#include "match/perks/Wall.h"
#include "presentation/View.h"

namespace kelpo {

// The wall of a perk: a ring that grows out of the ground, and sinks back just before it ends.
class WallView final : public View<Wall> {
 private:
  void Rules(ListenerContext& context) override;
  void OnEnd() override;
  void Raise(const std::vector<Vector2>& outline);
  void Stretch(float from, float to);
};

}  // namespace kelpo
