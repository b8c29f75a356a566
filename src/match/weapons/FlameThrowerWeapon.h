#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// Sets fire to all in a cone.
class FlameThrowerWeapon final : public Weapon {};

}  // namespace kelpo
