#pragma once

#include <string>

#include "engine/device/Machine.h"
#include "engine/stage/RectTransform.h"
#include "screens/ScreenViewModel.h"
#include "screens/hud/MatchHud.h"

namespace kelpo {

// A hand that shows how a control is used. Positions are in units of the canvas, relative to Anchor, which is
// a point of the screen from (0, 0) to (1, 1).
class TutorialFingerModel final : public ModelBase {
 public:
  explicit TutorialFingerModel(const ScreenServices&) {}

  Reactive<Vector2> Anchor{this, "Anchor"};
  Reactive<Vector2> StartPos{this, "StartPos"};
  Reactive<Vector2> EndPos{this, "EndPos"};
  Reactive<float> Period{this, "Period"};             // seconds from the start to the end
  Reactive<bool> IsReversible{this, "IsReversible"};  // it also moves back
  Reactive<bool> IsFingerVisible{this, "IsFingerVisible"};
  Reactive<std::string> AnimationName{this, "AnimationName"};

  void ShowFinger(Vector2 startPos, Vector2 endPos, Vector2 anchor, float period, bool isReversible,
                  const std::string& animationName);
  void HideFinger() { IsFingerVisible = false; }
};

class TutorialFingerViewModel final : public ScreenViewModel<TutorialFingerModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Flag IsFingerVisible{this, "IsFingerVisible", [this] { return Model->IsFingerVisible && IsPossible(); }};
  Computed<Vector2> StartPos{this, "StartPos", [this] { return Model->StartPos() * Size(); }};
  Computed<Vector2> EndPos{this, "EndPos", [this] { return Model->EndPos() * Size(); }};

 private:
  float Size() const { return ControlsSize(Services.Machine.Kind()); }
  // With a keyboard and a mouse there are no sticks to pull, so only taps are shown.
  bool IsPossible() const { return IsPhone(Services.Machine.Kind()) || Model->StartPos() == Model->EndPos(); }
};

// Moves the hand from StartPos to EndPos, again and again.
class TutorialFingerMovementController final : public Component {
 public:
  Field<Vector2> StartPos{this, "StartPos", {}, &TutorialFingerMovementController::Begin};
  Field<Vector2> EndPos{this, "EndPos", {}, &TutorialFingerMovementController::ResetDirection};
  Field<float> Period{this, "Period", 0, &TutorialFingerMovementController::ResetDirection};
  Field<bool> IsReversible{this, "IsReversible", false, &TutorialFingerMovementController::ResetDirection};
  Field<std::string> AnimationName{this, "AnimationName", "",
                                   &TutorialFingerMovementController::ResetAnimation};

 private:
  void OnEnable() override { Begin(); }
  void OnLateUpdate() override;
  void Begin();
  void ResetDirection() { _isGoingBack = false; }
  void ResetAnimation() { _isAnimationSet = false; }

  bool _isGoingBack = false;
  bool _isAnimationSet = false;
};

}  // namespace kelpo
