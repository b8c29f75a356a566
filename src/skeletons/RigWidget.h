#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/stage/RectTransform.h"
#include "skeletons/RigSkeleton.h"

namespace kelpo {

// Shows a skeleton on a canvas and plays animations one after the other. Its fields may be set before the
// skeleton, and are applied when that is set.
class RigWidget final : public Component {
 public:
  Field<std::shared_ptr<const RigSkeleton>> SkeletonFactoryResult{this, "SkeletonFactoryResult", nullptr,
                                                                  &RigWidget::ShowFront};
  Field<Vector2> PinPosition{this, "PinPosition", {0.5f, 0.5f}, &RigWidget::Place};  // relative to its size
  Field<float> Scale{this, "Scale", 0, &RigWidget::Place};  // canvas units per skeleton unit
  Field<bool> IsVisible{this, "IsVisible", true, &RigWidget::Place};
  Field<std::string> SkinName{this, "SkinName", "", &RigWidget::ChangeSkin};
  Field<std::vector<std::string>> AnimationSequence{this, "AnimationSequence", {}, &RigWidget::Play};
  Field<bool> IsLoop{this, "IsLoop", true};  // repeats the last animation

  // The first animation of the sequence. Setting it plays this animation alone, from its start.
  ComputedField<std::string> AnimationName{this, "AnimationName", &RigWidget::FirstAnimation,
                                           &RigWidget::PlayOnly};

  void Show(const RigSide* side);  // null: nothing

 private:
  void OnWake() override;
  void ShowFront();
  void Place();
  void ChangeSkin();
  void Play();
  std::string FirstAnimation() const { return AnimationSequence->empty() ? "" : AnimationSequence->front(); }
  void PlayOnly(std::string animation);

  Handle<SkeletonAnimation> _body;  // on a child object
};

}  // namespace kelpo
