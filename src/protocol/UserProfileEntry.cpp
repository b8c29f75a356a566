#include "protocol/UserProfileEntry.h"

#include <algorithm>

namespace kelpo {

bool InventorySlotEntry::IsSelected(int id) const {
  return id == Skin || id == Backpack || id == WeaponStandard || id == WeaponUltimate ||
         std::find(Perks.begin(), Perks.end(), id) != Perks.end();
}

}  // namespace kelpo
