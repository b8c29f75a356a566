#pragma once

#include <memory>

#include "entities/Property.h"
#include "foundation/Vector2.h"

namespace kelpo {

// A player's movement in one frame. The server's state is an entity in the world; the states that a client
// predicts are plain objects outside of it.
class PlayerState final : public Entity {
 public:
  Property<int> FrameIdx{this, "FrameIdx", Replicated};
  Property<Vector2> Position{this, "Position", Replicated};  // rounded to hundredths
  Property<Vector2> Velocity{this, "Velocity", Replicated};
  Property<Vector2> Direction{this, "Direction", Replicated};
  Property<bool> IsForwardRun{this, "IsForwardRun", Replicated};
  Property<Vector2> InputDirectionAxisIfUsingWeapon{this, "InputDirectionAxisIfUsingWeapon", Replicated};

  // The player's input in this frame. Not replicated; a client needs it to repeat a prediction.
  Vector2 WalkAxis;
  bool IsWeaponAimed = false;
  const class BaseWeapon* Weapon = nullptr;  // in the player's hands

  // Compares only the positions, with a tolerance of a hundredth.
  bool IsEqual(const PlayerState& other) const;
  std::unique_ptr<PlayerState> Clone() const;
  void Reset();  // keeps the position
};

}  // namespace kelpo
