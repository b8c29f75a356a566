#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// Sends out bullets of one class.
template <typename TBullet>
class BulletWeapon final : public Weapon {};

}  // namespace kelpo
