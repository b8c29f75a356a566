#pragma once

#include <deque>

namespace kelpo {

class BaseWeapon;
class Player;

// Tells which weapon a call of the local player's WeaponUsed is about. The call doesn't say it, and the
// server reports shots late: by then, the player may hold another weapon.
class OwnShots {
 public:
  explicit OwnShots(const Player& player) : _player(player) {}

  // Call it when the player's client has decided a shot with the weapon in their hands.
  void Add();

  // Call it once for each call of WeaponUsed, with its flag. Returns null if the shot has been shown already.
  const BaseWeapon* TakeReported(bool isNew);

  bool IsAwaitingReportOf(const BaseWeapon& weapon) const;

 private:
  struct Shot {
    int Frame;
    const BaseWeapon* Weapon;
  };

  bool IsPast(const Shot& shot) const;

  const Player& _player;
  std::deque<Shot> _unreported;  // the oldest first
};

}  // namespace kelpo
