#pragma once

#include "engine/motion/Animator.h"
#include "engine/motion/Motions.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/CanvasGroup.h"

namespace kelpo {

// Passes the end of a clip on to the view model: the clip has "AtEnd":
// "AnimationEventHandlerController.AnimationEnd".
class AnimationEventHandlerController final : public Component {
 public:
  Operation AnimationEnd{this, "AnimationEnd", &AnimationEventHandlerController::RaiseEvent};
  ComponentEvent<> AnimationEndEvent{this, "AnimationEndEvent"};

 private:
  void RaiseEvent() { AnimationEndEvent(); }
};

// Passes values on to a parameter or trigger of the Animator on the same object.
class AnimatorParameterBinding final : public Component {
 public:
  Field<std::string> AnimatorParameterName{this, "AnimatorParameterName"};
  Field<float> Float{this, "Float", 0, &AnimatorParameterBinding::SetFloat};
  Field<int> Int{this, "Int", 0, &AnimatorParameterBinding::SetInt};
  Field<bool> Bool{this, "Bool", false, &AnimatorParameterBinding::SetBool};
  Field<bool> Trigger{this, "Trigger", false, &AnimatorParameterBinding::SetTrigger};

 private:
  Animator& GetAnimator() const { return Owner().GetOrAdd<Animator>(); }
  void SetFloat() { GetAnimator().Set(AnimatorParameterName, Float); }
  void SetInt() { GetAnimator().Set(AnimatorParameterName, static_cast<float>(Int)); }
  void SetBool() { GetAnimator().Set(AnimatorParameterName, Bool ? 1 : 0); }
  void SetTrigger() {
    Trigger ? GetAnimator().SetTrigger(AnimatorParameterName)
            : GetAnimator().ResetTrigger(AnimatorParameterName);
  }
};

// The animation of the match results: the lower part fades in, then the button pops up.
class MatchResultsScreenAnimations final : public Component {
 public:
  Field<Handle<SceneObject>> BottomContainer{this, "BottomContainer"};
  Field<Handle<SceneObject>> ProceedButton{this, "ProceedButton"};

 private:
  void OnStart() override {
    auto& group = BottomContainer->GetOrAdd<CanvasGroup>();
    group.Alpha = 0;
    ProceedButton->SetActive(true);
    ProceedButton->Transform().LocalScale = Vector3{};
    Owner().Stage().The<Motions>().Run(
        *this, {FadeTo(group, 1, 1.5f), ScaleTo(*ProceedButton(), {1, 1, 1}, 0.5f, Ease::OutBack)});
  }
};

}  // namespace kelpo
