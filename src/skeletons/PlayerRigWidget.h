#pragma once

#include "skeletons/RigWidget.h"

namespace kelpo {

// Shows a hero on a canvas, from the front or from behind.
class PlayerRigWidget final : public Component {
 public:
  Field<std::shared_ptr<const RigSkeleton>> SkeletonBuilderResult{this, "SkeletonBuilderResult", nullptr,
                                                                  &PlayerRigWidget::Dress};
  Field<bool> ShowBack{this, "ShowBack", false, &PlayerRigWidget::Apply};
  Field<bool> IsVisible{this, "IsVisible", true, &PlayerRigWidget::Apply};
  Field<Vector2> PinPosition{this, "PinPosition", {0, 0}, &PlayerRigWidget::Apply};
  Field<float> Scale{this, "Scale", 0, &PlayerRigWidget::Apply};
  Field<std::string> FrontSkinName{this, "FrontSkinName", "", &PlayerRigWidget::Apply};
  Field<std::string> BackSkinName{this, "BackSkinName", "", &PlayerRigWidget::Apply};

  using Sequence = std::vector<std::string>;
  Field<Sequence> FrontAnimationSequence{this, "FrontAnimationSequence", {}, &PlayerRigWidget::Apply};
  Field<Sequence> BackAnimationSequence{this, "BackAnimationSequence", {}, &PlayerRigWidget::Apply};

  // The first animation of a sequence. Setting it plays this animation alone, from its start.
  ComputedField<std::string> FrontAnimationName{this, "FrontAnimationName", &PlayerRigWidget::FirstOfFront,
                                                &PlayerRigWidget::PlayFront};
  ComputedField<std::string> BackAnimationName{this, "BackAnimationName", &PlayerRigWidget::FirstOfBack,
                                               &PlayerRigWidget::PlayBack};

 private:
  void OnWake() override;
  void Dress();
  void Apply();

  static std::string FirstOf(const Sequence& all) { return all.empty() ? "" : all.front(); }
  static void Play(const std::string& animation, Field<Sequence>& sequence, const Handle<RigWidget>& side) {
    sequence.Store({animation});
    if (side) side->AnimationName = animation;
  }
  std::string FirstOfFront() const { return FirstOf(FrontAnimationSequence); }
  std::string FirstOfBack() const { return FirstOf(BackAnimationSequence); }
  void PlayFront(std::string animation) { Play(animation, FrontAnimationSequence, _front); }
  void PlayBack(std::string animation) { Play(animation, BackAnimationSequence, _back); }

  Handle<RigWidget> _front, _back;
};

}  // namespace kelpo
