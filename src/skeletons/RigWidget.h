#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/stage/RectTransform.h"
#include "skeletons/RigSkeleton.h"

namespace kelpo {

// Shows a skeleton on a canvas and plays animations one after the other. Whatever is set before the skeleton
// comes is applied then.
class RigWidget final : public Component {
 public:
  Field<std::shared_ptr<const RigSkeleton>> SkeletonFactoryResult{this, "SkeletonFactoryResult", nullptr,
                                                                  &RigWidget::ShowFront};
  Field<Vector2> PinPosition{this, "PinPosition", {0.5f, 0.5f}, &RigWidget::Place};  // in parts of the widget
  Field<float> Scale{this, "Scale", 0, &RigWidget::Place};  // units of the canvas for one of the skeleton
  Field<bool> IsVisible{this, "IsVisible", true, &RigWidget::Place};
  Field<std::string> SkinName{this, "SkinName", "", &RigWidget::ChangeSkin};
  Field<std::vector<std::string>> AnimationSequence{this, "AnimationSequence", {}, &RigWidget::Play};
  Field<bool> IsLoop{this, "IsLoop", true};  // the last animation goes on

  // The sequence as one animation; setting it begins anew.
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

  Handle<SkeletonAnimation> _body;  // on an object below
};

}  // namespace kelpo
