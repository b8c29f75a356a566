#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// A beam that hits the nearest enemy. Without a ShootDelay, its damage grows from the first shot on, also
// while the player isn't shooting, and starts over only after the player was unable to act. With a
// ShootDelay, it starts over at the end of each delay. An obstacle anywhere on the line, even behind the
// enemy, prevents all damage.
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
