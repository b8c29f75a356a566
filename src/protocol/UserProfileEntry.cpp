#include "protocol/UserProfileEntry.h"

#include <algorithm>

namespace kelpo {

bool InventorySlotEntry::IsSelected(int id) const {
  return id == Skin || id == Backpack || id == WeaponStandard || id == WeaponUltimate ||
         std::find(Perks.begin(), Perks.end(), id) != Perks.end();
}

InventorySlotEntry InventorySlotEntry::DeepClone() const {
  InventorySlotEntry clone = *this;
  if (clone.Perks.IsAbsent()) clone.Perks = Empty;
  return clone;
}

int UserInventoryItemDto::GetHashCode() const {
  return static_cast<int>(((Level * 397u) ^ Grade) * 397u ^ static_cast<unsigned>(Cards));
}

}  // namespace kelpo
