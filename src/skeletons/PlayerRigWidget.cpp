#include "skeletons/PlayerRigWidget.h"

#include "engine/stage/SceneObject.h"

namespace kelpo {

void PlayerRigWidget::OnWake() {
  for (Handle<RigWidget>* side : {&_front, &_back}) {
    SceneObject& object = Owner().AddChild(side == &_front ? "Front" : "Back");
    object.Add<RectTransform>().Cover();
    *side = &object.Add<RigWidget>();
  }
  Dress();
}

void PlayerRigWidget::Dress() {
  if (!_front || !_back) return;
  const RigSkeleton* hero = SkeletonBuilderResult().get();
  _front->Show(hero != nullptr && hero->Front ? &*hero->Front : nullptr);
  _back->Show(hero != nullptr && hero->Back ? &*hero->Back : nullptr);
  Apply();
}

void PlayerRigWidget::Apply() {
  if (!_front || !_back) return;
  _front->SkinName = FrontSkinName;
  _front->AnimationSequence = FrontAnimationSequence;
  _back->SkinName = BackSkinName;
  _back->AnimationSequence = BackAnimationSequence;
  for (const Handle<RigWidget>& side : {_front, _back}) {
    side->PinPosition = PinPosition;
    side->Scale = Scale;
  }
  _front->IsVisible = IsVisible && !ShowBack;
  _back->IsVisible = IsVisible && ShowBack;
}

}  // namespace kelpo
