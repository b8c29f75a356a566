#pragma once

#include "match/Actor.h"
#include "match/Timer.h"
#include "presentation/View.h"

namespace kelpo {

// Particles at an actor. When it is to end, those that are there finish their way.
class ParticlesEffectView : public View<Actor> {
 public:
  Property<Timer*> DestroyTimer{this, "DestroyTimer"};
  std::string EffectName;  // both are set before it starts
  TimeSpan FadeOut{};

  void DelayedDestroy();
  void SetParent(SceneObject& parent) { Object().SetParent(&parent, Keep::LocalPlace); }
  void SetSorting(int order);
  void GunEffectDirection(Vector2 direction);

 protected:
  void OnStart() override;
  void Rules(ListenerContext& context) override;
  SceneObject& Effect() const { return *_effect; }

 private:
  Handle<SceneObject> _effect;
};

// What comes out of a weapon for as long as somebody shoots.
class WeaponShootEffect : public ParticlesEffectView {
 public:
  static constexpr float Barrel = 0.5f, Height = 0.28f;  // where it comes out, seen from his feet

  static WeaponShootEffect& Create(const std::string& effectName, Actor& model);

  virtual void SetDirectedPosition(Vector2 position, Vector2 direction);
};

class BubbleGunEffect final : public WeaponShootEffect {
 public:
  void SetDirectedPosition(Vector2 position, Vector2 direction) override;

 private:
  void OnStart() override;
};

// From the barrel to whatever takes its heat, or as far as it reaches.
class HeatRayEffect final : public WeaponShootEffect {
 public:
  Service<class QuibWorld> World{this, "World"};

  void SetDirectedPosition(Vector2 position, Vector2 direction) override;
};

}  // namespace kelpo
