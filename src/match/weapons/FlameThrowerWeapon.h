#pragma once

#include <vector>

#include "foundation/DebugDrawer.h"
#include "match/weapons/Weapon.h"

namespace kelpo {

// Sets fire to all in a cone.
class FlameThrowerWeapon final : public Weapon, public IDebugDrawable {
 public:
  void Draw(IDebugDrawer& drawer) override;

 protected:
  void PerformShoot() override;

 private:
  std::vector<Vector2> CurrentConeShape() const;  // as long as the stick is pushed
};

}  // namespace kelpo
