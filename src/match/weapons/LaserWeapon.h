#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// A beam that gets hotter as long as it isn't put down.
class LaserWeapon final : public Weapon {
 public:
  Property<class TimersService*> TimersService{this, "TimersService"};
  Property<TimeSpan> StartUsingTime{this, "StartUsingTime"};
};

}  // namespace kelpo
