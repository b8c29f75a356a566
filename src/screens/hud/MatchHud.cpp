#include "screens/hud/MatchHud.h"

namespace kelpo {

int MainHUDPlayerModel::GetPlace() const {
  int place = 1;
  bool isBeforeThis = true;  // until this player's row: with equal scores, those before it are ahead
  for (const auto& other : _ranking) {
    if (other.get() == this) {
      isBeforeThis = false;
    } else if (other->Scores > Scores || (isBeforeThis && other->Scores == Scores)) {
      ++place;
    }
  }
  return place;
}

MatchHud::MatchHud(const RoomIdentity& room)
    : Room(room),
      Weapons{std::make_shared<HudWeapon>(), std::make_shared<HudWeapon>()},
      Perks{std::make_shared<HudPerk>(), std::make_shared<HudPerk>()} {
  if (room.RoomType != RoomTypeCode::Tutorial) return;
  for (const Enumerator& part : EnumeratorsIn(TextOfEnumeration(MainHudPartsEnum())))
    ChangeHUDPartsVisibility(MainHudPartsEnum(part.number), false);
  ChangeHUDPartsVisibility(MainHudPartsEnum::MovementStick, true);
}

void MatchHud::Clear() {
  MoveAxis = {};
  AttackAxis = {};
  UseAttackStick(AttackStick::Released);
  for (const auto& perk : Perks) perk->Axis = {};
  OnCleared.OnNext(true);
}

void MatchHud::ChangeAimAvailability(bool isAutoAvailable, bool isManualAvailable) {
  AutoAimIsAvailable = isAutoAvailable;
  ManualAimIsAvailable = isManualAvailable;
  Aim();
}

void MatchHud::UseAttackStick(AttackStick state) {
  if (_attackStick == AttackStick::Released) IsPressUsed = false;
  _attackStick = state;
  Aim();
}

// A pulled stick aims at the nearest enemy, too, while the player can't aim by hand.
void MatchHud::Aim() {
  IsManualAim = _attackStick == AttackStick::Pulled && ManualAimIsAvailable;
  IsAutoAim = _attackStick != AttackStick::Released && AutoAimIsAvailable && !IsManualAim;
}

void MatchHud::ChangeHUDPartsVisibility(MainHudPartsEnum part, bool isVisible) {
  const int bits = int(part);
  MainHudPartsVisibility = isVisible ? MainHudPartsVisibility | bits : MainHudPartsVisibility & ~bits;
}

}  // namespace kelpo
