#include "presentation/players/OwnShots.h"

#include <algorithm>

#include "match/AntiCore.h"
#include "match/players/Player.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "match/weapons/PDWeapon.h"

namespace kelpo {

void OwnShots::Add() {
  const BaseWeapon* weapon = _player.CurrentWeapon();
  const bool isPredicted = dynamic_cast<const PDWeapon*>(weapon) != nullptr;  // it reports its shots at once
  if (!isPredicted) _unreported.push_back({_player.World->CurrentFrameId, weapon});
}

const BaseWeapon* OwnShots::TakeReported(bool isNew) {
  if (!isNew) return nullptr;
  for (const BaseWeapon* weapon : *_player.Profile->Weapons) {
    const auto* gun = dynamic_cast<const PDWeapon*>(weapon);
    if (gun != nullptr && gun->IsReportingShot()) return gun;
  }
  while (!_unreported.empty() && IsPast(_unreported.front())) _unreported.pop_front();
  if (_unreported.empty()) return nullptr;
  const BaseWeapon* weapon = _unreported.front().Weapon;
  _unreported.pop_front();
  return weapon;
}

bool OwnShots::IsAwaitingReportOf(const BaseWeapon& weapon) const {
  return std::ranges::any_of(_unreported,
                             [&](const Shot& it) { return it.Weapon == &weapon && !IsPast(it); });
}

// The server reports a shot before it finishes the player's frame. If there was no report, it hasn't made the
// shot: the player was already frozen or dead there.
bool OwnShots::IsPast(const Shot& shot) const { return shot.Frame <= _player.ServerState->FrameIdx; }

}  // namespace kelpo
