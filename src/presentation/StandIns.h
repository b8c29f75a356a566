#pragma once

#include "entities/Signal.h"
#include "match/Actor.h"
#include "match/Timer.h"

namespace kelpo {

// The least of a player that a view needs, until the match has its own.
class StandInPlayer final : public Actor {
 public:
  Property<Vector2> Velocity{this, "Velocity", Replicated};
  Property<Vector2> AimDirection{this, "AimDirection", Replicated};
  Property<std::string> Name{this, "Name", Replicated};
  Property<std::string> SkinName{this, "SkinName", Replicated};
  Property<std::string> CurrentWeapon{this, "CurrentWeapon", Replicated};
  Property<bool> IsUsingWeapon{this, "IsUsingWeapon", Replicated};
  Property<float> Health{this, "Health", Replicated};
  Property<float> MaxHealth{this, "MaxHealth", Replicated};
  Property<int> Kelpos{this, "Kelpos", Replicated};
  Property<int> KelpoCapacity{this, "KelpoCapacity", Replicated};
  Property<int> Clips{this, "Clips", Replicated};
  Property<float> FilledClips{this, "FilledClips", Replicated};
  Property<bool> ZoomCameraOut{this, "ZoomCameraOut"};
  Signal<bool> WeaponUsed{this, "WeaponUsed", 1001};
  Signal<> DamageReceived{this, "DamageReceived", 1002};
};

}  // namespace kelpo
