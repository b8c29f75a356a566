#pragma once

#include <memory>

#include "foundation/Link.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

class Profile;
struct BackPackDef;
struct PlayerDef;
struct SkinDef;
struct WeaponDef;

// A player's looks: the definitions of everything that the figure consists of.
struct PlayerDescriptor {
  const kelpo::PlayerDef* PlayerDef;
  // Null if the server sent none; following the link then throws NullReference.
  Link<const WeaponDef> StandardWeaponDef;
  Link<const WeaponDef> UltimateWeaponDef;
  Link<const kelpo::BackPackDef> BackPackDef;
  const kelpo::SkinDef* SkinDef;

  // The looks of a player who wears these items. Null if any of them has no definition.
  static std::shared_ptr<const PlayerDescriptor> FromInventorySlot(const InventorySlotEntry& inventory);
  // The looks of a player in a match.
  static PlayerDescriptor Of(const Profile& profile);
};

}  // namespace kelpo
