#pragma once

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
};

}  // namespace kelpo
