#pragma once

#include <memory>

#include "entities/Property.h"
#include "foundation/Vector2.h"

namespace kelpo {

// How a player moves in one frame. The server's is an entity; a client predicts its own with plain copies.
class PlayerState final : public Entity {
 public:
  Property<int> FrameIdx{this, "FrameIdx", Replicated};
  Property<Vector2> Position{this, "Position", Replicated};  // to a hundredth
  Property<Vector2> Velocity{this, "Velocity", Replicated};
  Property<Vector2> Direction{this, "Direction", Replicated};
  Property<bool> IsForwardRun{this, "IsForwardRun", Replicated};
  Property<Vector2> InputDirectionAxisIfUsingWeapon{this, "InputDirectionAxisIfUsingWeapon", Replicated};

  // What he wanted in this frame. Only this side knows, which may have to repeat it.
  Vector2 WalkAxis;
  bool IsWeaponAimed = false;

  // Whether they are at the same place.
  bool IsEqual(const PlayerState& other) const;
  std::unique_ptr<PlayerState> Clone() const;
  void Reset();  // at the same place
};

}  // namespace kelpo
