#pragma once

#include <vector>

#include "foundation/DebugDrawer.h"
#include "match/weapons/Weapon.h"

namespace kelpo {

// Sets all enemies in a cone on fire.
class FlameThrowerWeapon final : public Weapon, public IDebugDrawable {
 public:
  void Draw(IDebugDrawer& drawer) override;

 protected:
  void PerformShoot() override;

 private:
  std::vector<Vector2> CurrentConeShape() const;  // longer the further the stick is pushed
};

}  // namespace kelpo
