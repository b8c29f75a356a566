#pragma once

#include "match/ModelPool.h"
#include "match/weapons/Weapon.h"

namespace kelpo {

// Fires bullets of one class.
template <typename TBullet>
class BulletWeapon final : public Weapon {
 public:
  Service<class Rnd> Rnd{this, "Rnd"};

  void OnStart() override { _bullets = &Create<ModelPool<TBullet>>(); }
  void OnFinish() override;

 protected:
  void PerformShoot() override;

 private:
  void EmitBulletInBurst(int numberInBurst);

  ModelPool<TBullet>* _bullets = nullptr;
};

}  // namespace kelpo
