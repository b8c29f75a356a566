#include "skeletons/RigWidget.h"

#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void RigWidget::OnWake() {
  if (SkeletonFactoryResult() != nullptr) ShowFront();
}

void RigWidget::ShowFront() {
  const RigSkeleton* skeleton = SkeletonFactoryResult().get();
  Show(skeleton != nullptr && skeleton->Front ? &*skeleton->Front : nullptr);
}

void RigWidget::Show(const RigSide* side) {
  if (!_body) {
    SceneObject& body = Owner().AddChild("Skeleton");
    body.Add<RectTransform>().SizeDelta = {0, 0};
    body.Add<SkeletonGraphic>().CatchesPointer = false;
    _body = &body.Add<SkeletonAnimation>();
  }
  if (side == nullptr) {
    _body->Data = nullptr;
    return;
  }
  side->ApplyTo(*_body);
  Place();
  ChangeSkin();
  Play();
}

void RigWidget::Place() {
  if (!_body) return;
  _body->Owner().RectTransform()->Pin(PinPosition);
  _body->Owner().Transform().LocalScale = {Scale, Scale, 1};
  _body->Owner().SetActive(IsVisible);
}

void RigWidget::ChangeSkin() {
  if (SkinName->empty() || !_body || !_body->HasData()) return;
  _body->Skeleton().SetSkin(SkinName());
  _body->Skeleton().SetUp();
}

// Leaves out animations that the skeleton doesn't have.
void RigWidget::Play() {
  if (AnimationSequence->empty() || !_body || !_body->HasData()) return;
  std::vector<std::string> known = AnimationSequence;
  std::erase_if(known, [this](const std::string& name) { return _body->Data->FindClip(name) == nullptr; });
  for (std::size_t i = 0; i < known.size(); ++i) {
    const bool isLooping = IsLoop && i + 1 == known.size();
    i == 0 ? _body->State().Set(0, known[i], isLooping) : _body->State().Add(0, known[i], isLooping);
  }
  _body->Advance(0.001f);  // the new pose shows at once
}

void RigWidget::PlayOnly(std::string animation) {
  AnimationSequence.Store({std::move(animation)});
  Play();
}

}  // namespace kelpo
