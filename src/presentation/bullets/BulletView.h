#pragma once

#include <optional>

#include "match/weapons/BaseWeapon.h"
#include "match/weapons/Bullet.h"
#include "match/weapons/PDBullet.h"
#include "presentation/Figure.h"
#include "presentation/View.h"
#include "presentation/effects/ExplosionView.h"
#include "presentation/shapes/ViewForwardMoveHelper.h"

namespace kelpo {

// A flying bullet. It points in the direction of its flight, and bursts where the flight ends. Bullets are
// pooled, so a view shows one flight after the other.
class AnyBulletView : public View<Actor> {
 public:
  Service<ModelPool<ExplosionView>> Explosions{this, "Explosions"};

  std::string TemplateName() const final { return "views_BulletView"; }

 protected:
  struct Flight {
    Vector2 Direction, Velocity;
    float Size = 1;
  };

  Child<Figure> Body{this, "Body"};

  virtual const BaseWeapon& Weapon() const = 0;
  virtual Flight CurrentFlight() const = 0;
  virtual Vector2 StartPosition() const { return Model->Position; }
  virtual Vector3 EndPosition() const = 0;

  void OnStart() override;

 private:
  void Rules(ListenerContext& context) final;
  void OnUpdate() final;
  void ShowLife(bool isDead);

  std::optional<ViewForwardMoveHelper> _movement;
  bool _isFlying = false;
  bool _isNew = false;  // it hasn't moved yet
};

// A bullet that only the server moves.
class BulletView final : public AnyBulletView {
 public:
  using ModelType = Bullet;

 private:
  const Bullet& Shown() const { return static_cast<const Bullet&>(*Model()); }
  const BaseWeapon& Weapon() const override { return *Shown().Weapon; }
  Flight CurrentFlight() const override;
  Vector3 EndPosition() const override { return Body->Owner().Transform().Position(); }

  void OnStart() override;
};

// A bullet of an ordinary gun. Those of the local player exist twice on this client: the predicted ones are
// shown, the server's aren't.
class PDBulletView final : public AnyBulletView {
 public:
  using ModelType = PDBullet;

  static bool IsSeen(const PDBullet& bullet);

 private:
  const PDBullet& Shown() const { return static_cast<const PDBullet&>(*Model()); }
  const BaseWeapon& Weapon() const override { return *Shown().Weapon; }
  Flight CurrentFlight() const override;
  Vector2 StartPosition() const override;
  Vector3 EndPosition() const override { return Vector3(Shown().ExplosionPosition()); }
};

}  // namespace kelpo
