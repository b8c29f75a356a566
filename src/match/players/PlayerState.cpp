#include "match/players/PlayerState.h"

namespace kelpo {

bool PlayerState::IsEqual(const PlayerState& other) const {
  constexpr float FloatPrecision = 0.01f;
  const Vector2 apart = Vector2::Abs(Position() - other.Position());
  return apart.x < FloatPrecision && apart.y < FloatPrecision;
}

std::unique_ptr<PlayerState> PlayerState::Clone() const {
  auto clone = std::make_unique<PlayerState>();
  clone->FrameIdx = FrameIdx;
  clone->Position = Position;
  clone->Velocity = Velocity;
  clone->Direction = Direction;
  clone->IsForwardRun = IsForwardRun;
  clone->InputDirectionAxisIfUsingWeapon = InputDirectionAxisIfUsingWeapon;
  clone->WalkAxis = WalkAxis;
  clone->IsWeaponAimed = IsWeaponAimed;
  clone->Weapon = Weapon;
  return clone;
}

void PlayerState::Reset() {
  FrameIdx = 0;
  Velocity = Vector2::Zero;
  Direction = Vector2::Right;
  IsForwardRun = false;
  InputDirectionAxisIfUsingWeapon = Vector2::Zero;
}

}  // namespace kelpo
