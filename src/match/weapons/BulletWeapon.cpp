#include "match/weapons/BulletWeapon.h"

#include "foundation/Rnd.h"
#include "foundation/Vector2Extention.h"
#include "match/weapons/Bullet.h"

namespace kelpo {

template <typename TBullet>
void BulletWeapon<TBullet>::OnFinish() {
  _bullets->ReturnAll();
  _bullets->Cleanup();
  Destroy(_bullets);
}

template <typename TBullet>
void BulletWeapon<TBullet>::PerformShoot() {
  if (BurstDelay() > 0) return EmitBulletInBurst(BurstCounter());  // one bullet per shot
  for (int i = 0; i < std::max(BurstCount(), 1); ++i) EmitBulletInBurst(i);
}

template <typename TBullet>
void BulletWeapon<TBullet>::EmitBulletInBurst(int numberInBurst) {
  Vector2 direction = Direction();
  if (BurstCount() >= 2) {
    const float degrees =
        ShootScatter() * float(numberInBurst) / float(BurstCount() - 1) - ShootScatter() * 0.5f;
    direction = Vector2Extention::Rotate(direction, degrees);
  }
  float shift = 0;
  if (const float range = WeaponDef().StartPositionShiftRange; range > 0)
    shift = Rnd->InsideInterval(-range * 0.5f, range * 0.5f);

  const Vector2 start = Position() + Direction() * (shift + Bullet::StartRadius);
  TBullet& bullet = _bullets->GetOrCreate([&](TBullet& it) { it.Initialize(*this, start); });
  bullet.Launch(direction);
  bullet.HitBetween(Position());
}

template class BulletWeapon<BoomerangBullet>;
template class BulletWeapon<FoamBlasterBullet>;
template class BulletWeapon<SelfGuidedBullet>;
template class BulletWeapon<StraightTrajectoryBullet>;

}  // namespace kelpo
