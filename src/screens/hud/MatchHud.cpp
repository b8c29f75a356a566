#include "screens/hud/MatchHud.h"

namespace kelpo {

MatchHud::MatchHud(const RoomIdentity& room) : Room(room) {
  if (room.RoomType != RoomTypeCode::Tutorial) return;
  for (const Enumerator& part : EnumeratorsIn(TextOfEnumeration(MainHudPartsEnum())))
    ChangeHUDPartsVisibility(MainHudPartsEnum(part.number), false);
  ChangeHUDPartsVisibility(MainHudPartsEnum::MovementStick, true);
}

void MatchHud::Clear() {
  MoveAxis = {};
  AttackAxis = {};
  IsAutoAim = false;
  IsManualAim = false;
  for (HudPerk& perk : Perks) perk.Axis = {};
  OnCleared.OnNext(true);
}

void MatchHud::ChangeHUDPartsVisibility(MainHudPartsEnum part, bool isVisible) {
  const int bits = int(part);
  MainHudPartsVisibility = isVisible ? MainHudPartsVisibility | bits : MainHudPartsVisibility & ~bits;
}

}  // namespace kelpo
