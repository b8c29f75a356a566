#pragma once

#include "definitions/WeaponDef.h"
#include "match/ModelPool.h"
#include "match/Timer.h"
#include "presentation/Figure.h"
#include "presentation/View.h"

namespace kelpo {

// A short effect at the place where an enemy has died or a bullet has burst. When its animation ends, it goes
// back to its pool. All explosions of a match share one pool, which is a service of its world:
//
//     Explosions->GetOrCreate<EnemyExplosionView>([&](auto& it) { it.Place().SetPosition(place); });
class ExplosionView : public AnyView, public IPoolable<ExplosionView> {
 public:
  Property<ModelPool<ExplosionView>*> Pool{this, "Pool"};
  Property<Timer*> DestroyTimer{this, "DestroyTimer"};

  std::string TemplateName() const override { return "views_ExplosionView"; }
  void OnReturningToGame() final;
  void OnReturningToPool() final;

 protected:
  Child<Figure> Body{this, "Body"};

  virtual Figure::Entry Burst() = 0;

 private:
  void Rules(ListenerContext& context) final;
};

// The explosion of an enemy: splashes on the ground, drawn below everybody, and smoke above them. The
// animation is random.
class EnemyExplosionView final : public ExplosionView {
  void OnStart() override;
  Figure::Entry Burst() override;
};

// The burst of a bullet. It is reused for bullets with the same looks.
class BulletExplosionView final : public ExplosionView {
 public:
  static void Show(ModelPool<ExplosionView>& pool, const WeaponDef::BulletInfo& bullet, const Vector3& place,
                   float degrees = 0);

 private:
  void OnStart() override;
  Figure::Entry Burst() override;

  const WeaponDef::BulletInfo* _bullet = nullptr;
};

}  // namespace kelpo
