#include "match/weapons/PDWeapon.h"

namespace kelpo {

void PDWeapon::SharedUpdate(bool, bool, bool) {}

}  // namespace kelpo
