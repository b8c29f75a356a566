#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// A beam that gets hotter as long as it isn't put down. It needs a clear line: whatever stands in it, be it
// behind the enemy, takes all the heat.
class LaserWeapon final : public Weapon, public IListener {
 public:
  Property<class TimersService*> TimersService{this, "TimersService"};
  Property<TimeSpan> StartUsingTime{this, "StartUsingTime"};
  Service<class QuibWorld> World{this, "World"};

  void Rules(ListenerContext& context) override;

 protected:
  void PerformShoot() override;

 private:
  float CalculateDamage() const;
};

}  // namespace kelpo
