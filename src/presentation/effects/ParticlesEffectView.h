#pragma once

#include <optional>

#include "match/Actor.h"
#include "match/Timer.h"
#include "presentation/View.h"

namespace kelpo {

// Particles at an actor. DelayedDestroy stops new ones and gives the others time to fade out.
class ParticlesEffectView : public View<Actor> {
 public:
  Property<Timer*> DestroyTimer{this, "DestroyTimer"};
  std::string EffectName;  // both are set before OnStart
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

// The continuous effect of a weapon while somebody shoots.
class WeaponShootEffect : public ParticlesEffectView {
 public:
  static constexpr float Barrel = 0.5f, Height = 0.28f;  // the muzzle, relative to the player's feet

  static WeaponShootEffect& Create(const std::string& effectName, Actor& model);

  virtual void SetDirectedPosition(Vector2 position, Vector2 direction);
};

class BubbleGunEffect final : public WeaponShootEffect {
 public:
  void SetDirectedPosition(Vector2 position, Vector2 direction) override;

 private:
  void OnStart() override;
};

// A ray from the muzzle to the first thing that stops it, or as far as the weapon reaches.
class HeatRayEffect final : public WeaponShootEffect {
 public:
  Service<class QuibWorld> World{this, "World"};

  void SetDirectedPosition(Vector2 position, Vector2 direction) override;

 private:
  std::optional<float> _length;  // in the last frame
};

}  // namespace kelpo
