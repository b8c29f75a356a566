#include "match/players/Input.h"

#include "match/AntiCore.h"

namespace kelpo {

void Input::Clear() {
  WalkAxis = {};
  DirectionAxis = {};
  TappedInLastFrame = false;
  IsAutoAimHeld = false;
  IsManualAiming = false;
  CurrentActivePerk = -1;
}

void Input::ResendControls() {
  DirectionAxis.Report(DirectionAxis);
  IsAutoAimHeld.Report(IsAutoAimHeld);
  IsManualAiming.Report(IsManualAiming);
}

void Input::SharedUpdate(UpdateSide side) {
  if (side == UpdateSide::Client) FrameIdx = World->CurrentFrameId;
}

// A tap lasts for one frame.
void Input::ClientPostUpdate() {
  if (Node->CanSendNetEvents()) TappedInLastFrame = false;
}

}  // namespace kelpo
