#include "match/players/Input.h"

namespace kelpo {

void Input::Clear() {
  WalkAxis = {};
  DirectionAxis = {};
  TappedInLastFrame = false;
  IsAutoAimHeld = false;
  IsManualAiming = false;
  CurrentActivePerk = -1;
}

}  // namespace kelpo
