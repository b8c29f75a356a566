#pragma once

#include "match/Timer.h"
#include "presentation/Figure.h"
#include "presentation/View.h"

namespace kelpo {

// Something that appears, is there for a while, and disappears. It can be shown again.
class EffectView : public AnyView {
 public:
  std::string EffectName;  // of its skeleton; set before it starts

  std::string TemplateName() const override { return "views_EffectView"; }

  virtual void Appear();
  virtual void Disappear();
  virtual void ForceDisable() { Object().SetActive(false); }  // at once
  void PutOnObject(const SceneObject& other);                 // grows or shrinks to cover it

 protected:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
  virtual void OnAppearComplete() { Body->SwitchTo("idle", 0); }
  virtual void OnDisappearComplete() { Object().SetActive(false); }

 private:
  void Play(const char* animation, void (EffectView::*completed)());
};

// Lasts as long as the shield does; its end takes a while.
class PlayerShieldEffectView final : public EffectView {
 public:
  Property<Timer*> DisappearTimer{this, "DisappearTimer"};
  int ShieldEffectDuration = 0;  // milliseconds; set before it appears

  PlayerShieldEffectView() { EffectName = "shield"; }
  void Appear() override;
  void Disappear() override;
  void ForceDisable() override;

 private:
  void Rules(ListenerContext& context) override;
  void OnAppearComplete() override;
};

// What is left of a player for a moment; then his grave stands there.
class PlayerDeathEffectView final : public EffectView {
 public:
  PlayerDeathEffectView() { EffectName = "playerdeath"; }

 private:
  void OnAppearComplete() override;
};

// Until he comes back.
class GraveEffectView final : public EffectView {
 public:
  Property<Timer*> DestroyTimer{this, "DestroyTimer"};

  GraveEffectView() { EffectName = "grave"; }

 private:
  void Rules(ListenerContext& context) override;
  void OnAppearComplete() override;
  void OnDisappearComplete() override { DestroySelf(); }
};

}  // namespace kelpo
