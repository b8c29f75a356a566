#pragma once

#include "match/Timer.h"
#include "presentation/Figure.h"
#include "presentation/View.h"

namespace kelpo {

// An effect that appears, idles, and disappears. It can be shown again.
class EffectView : public AnyView {
 public:
  std::string EffectName;  // of its skeleton; set before OnStart

  std::string TemplateName() const override { return "views_EffectView"; }

  virtual void Appear();
  virtual void Disappear();
  virtual void ForceDisable() { Object().SetActive(false); }  // hides it immediately
  void PutOnObject(const SceneObject& other);                 // moves and scales it to cover the object

 protected:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
  virtual void OnAppearComplete() { Body->SwitchTo("idle", 0); }
  virtual void OnDisappearComplete() { Object().SetActive(false); }

 private:
  void Play(const char* animation, void (EffectView::*completed)());
};

// Lasts as long as the shield: it begins to disappear early enough to be gone when the shield ends.
class PlayerShieldEffectView final : public EffectView {
 public:
  Property<Timer*> DisappearTimer{this, "DisappearTimer"};
  int ShieldEffectDuration = 0;  // milliseconds; set before Appear

  PlayerShieldEffectView() { EffectName = "shield"; }
  void Appear() override;
  void Disappear() override;
  void ForceDisable() override;

 private:
  void Rules(ListenerContext& context) override;
  void OnAppearComplete() override;
};

// Shown for a moment where a player died, before the grave appears.
class PlayerDeathEffectView final : public EffectView {
 public:
  PlayerDeathEffectView() { EffectName = "playerdeath"; }

 private:
  void OnAppearComplete() override;
};

// Shown where a player died, until about two seconds after the respawn.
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
