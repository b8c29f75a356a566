#include "screens/tutorial/TutorialFinger.h"

#include "engine/motion/Animator.h"
#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

void TutorialFingerModel::ShowFinger(Vector2 startPos, Vector2 endPos, Vector2 anchor, float period,
                                     bool isReversible, const std::string& animationName) {
  Anchor = anchor;
  StartPos = startPos;
  EndPos = endPos;
  Period = period;
  IsReversible = isReversible;
  IsFingerVisible = true;
  AnimationName = animationName;
}

void TutorialFingerMovementController::Begin() {
  Owner().GetOrAdd<RectTransform>().AnchoredPosition = StartPos;
  ResetDirection();
}

void TutorialFingerMovementController::OnLateUpdate() {
  RectTransform& finger = Owner().GetOrAdd<RectTransform>();
  const Vector2 place = finger.AnchoredPosition, target = _isGoingBack ? StartPos : EndPos;
  const float speed = Period > 0 ? (EndPos() - StartPos()).Magnitude() / Period : 0;
  finger.AnchoredPosition = Vector2::MoveTowards(place, target, speed * Time().Delta);
  if ((target - place).SqrMagnitude() < 1) {
    _isGoingBack = IsReversible && !_isGoingBack;
    if (!_isGoingBack) finger.AnchoredPosition = StartPos;
  }
  auto* animator = Owner().Get<Animator>();
  if (_isAnimationSet || animator == nullptr || !animator->IsEnabled()) return;
  animator->SetTrigger(AnimationName);
  _isAnimationSet = true;
}

}  // namespace kelpo
