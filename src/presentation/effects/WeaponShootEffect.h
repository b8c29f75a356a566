#pragma once

#include <optional>

#include "presentation/effects/ParticlesEffectView.h"

namespace kelpo {

class BaseWeapon;

// The continuous effect of a weapon while somebody shoots.
class WeaponShootEffect : public ParticlesEffectView {
 public:
  static constexpr float Barrel = 0.5f, Height = 0.28f;  // the muzzle, relative to the player's feet

  static WeaponShootEffect& Create(const std::string& effectName, Actor& model);

  // Call both in every frame, with the player's place and the direction of their shots.
  void GunEffectDirection(Vector2 direction);
  virtual void SetDirectedPosition(Vector2 position, Vector2 direction);

 protected:
  const BaseWeapon* Weapon() const;  // the one in the player's hands, or null
  void SetSorting(int order);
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
