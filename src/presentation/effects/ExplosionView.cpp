#include "presentation/effects/ExplosionView.h"

#include "engine/skeleton/SkeletonRenderer.h"
#include "foundation/Rnd.h"

namespace kelpo {

void ExplosionView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const ExplosionView& it) { return it.DestroyTimer->IsFinished(); }).Do([this](bool isOver) {
    if (isOver) ReturnToPoolOrDestroy<ExplosionView>(*this);
  });
}

void ExplosionView::OnReturningToGame() {
  Object().SetActive(true);
  DestroyTimer->Restart(DurationOf(Burst()));
}

void ExplosionView::OnReturningToPool() {
  DestroyTimer->Stop();
  Object().SetActive(false);
}

void EnemyExplosionView::OnStart() {
  Dress(*Body, "rigs_effects_enemyexplosion");
  Body->Owner().GetOrAdd<SkeletonRenderer>().SplitIntoParts({{"Liquid_1", -1}, {"smoke", 0}});
}

Figure::Entry EnemyExplosionView::Burst() {
  const Figure::Entry entry = Body->PlayOnce(Rnd->GetAny(Body->Body().Data().Clips)->Name, 0, 0, false);
  entry->TimeScale = 0.5f;
  return entry;
}

void BulletExplosionView::Show(ModelPool<ExplosionView>& pool, const WeaponDef::BulletInfo& bullet,
                               const Vector3& place, float degrees) {
  if (bullet.DeathAnimation.empty()) return;  // it just disappears
  pool.GetOrCreate<BulletExplosionView>(
      [&](const BulletExplosionView& it) { return it._bullet->GraphicsName == bullet.GraphicsName; },
      [&](BulletExplosionView& it) {
        it._bullet = &bullet;
        it.Place().SetPosition(place);
        it.Place().LocalAngles = {0, 0, degrees};
      });
}

void BulletExplosionView::OnStart() {
  Dress(*Body, _bullet->Skeleton());
  Body->Owner().GetOrAdd<SkeletonRenderer>().SortingOrder = 1;  // in front of what it hit
}

Figure::Entry BulletExplosionView::Burst() { return Body->PlayOnce(_bullet->DeathAnimation, 1, 0, false); }

}  // namespace kelpo
