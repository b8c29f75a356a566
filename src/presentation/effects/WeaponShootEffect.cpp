#include "presentation/effects/WeaponShootEffect.h"

#include "engine/picture/ParticleSystem.h"
#include "engine/picture/SortingGroup.h"
#include "match/PhysicsHelpers.h"
#include "match/enemies/Enemy.h"
#include "match/level/Obstacle.h"
#include "match/perks/Wall.h"
#include "match/players/Player.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibWorld.h"

namespace kelpo {

WeaponShootEffect& WeaponShootEffect::Create(const std::string& effectName, Actor& model) {
  const bool isBubbles = effectName == "fx_bubblesGun";
  const auto setUp = [&](WeaponShootEffect& it) {
    it.Model = &model;
    it.EffectName = effectName;
    it.FadeOut = isBubbles ? 6s : effectName == "fx_laser" ? TimeSpan(200ms) : TimeSpan();
  };
  if (isBubbles) return model.Create<BubbleGunEffect>(setUp);
  if (effectName == "fx_fireBurn") return model.Create<HeatRayEffect>(setUp);
  return model.Create<WeaponShootEffect>(setUp);
}

void WeaponShootEffect::GunEffectDirection(Vector2 direction) {
  Effect().Transform().LocalAngles = {0, 0, Mathf::Atan2(direction.y, direction.x) * Mathf::Rad2Deg};
}

void WeaponShootEffect::SetDirectedPosition(Vector2 position, Vector2) { Place().SetPosition(position); }

const BaseWeapon* WeaponShootEffect::Weapon() const {
  const auto* player = dynamic_cast<const Player*>(Model());
  return player != nullptr ? player->CurrentWeapon() : nullptr;
}

void WeaponShootEffect::SetSorting(int order) { Object().GetOrAdd<SortingGroup>().SortingOrder = order; }

void BubbleGunEffect::OnStart() {
  WeaponShootEffect::OnStart();
  const BaseWeapon* weapon = Weapon();
  SceneObject* const cone = Effect().Find("Particle System");
  auto* particles = cone != nullptr ? cone->Get<ParticleSystem>() : nullptr;
  if (weapon == nullptr || particles == nullptr) return;
  particles->Length = weapon->ShootDistance() - 0.8f;
  particles->Angle = weapon->ShootScatter() / 2;
}

// The bubbles are drawn behind a player who shoots upwards.
void BubbleGunEffect::SetDirectedPosition(Vector2 position, Vector2 direction) {
  SetSorting(direction.y > 0 ? -1 : 1);
  Place().SetPosition(position + direction * Vector2{0.6f, 0.21f});
}

void HeatRayEffect::SetDirectedPosition(Vector2 position, Vector2 direction) {
  const BaseWeapon* weapon = Weapon();
  if (weapon == nullptr) return;
  QuibRayResult hit;
  const float range = weapon->ShootDistance();
  const auto meets = [&](const QuibBodyFilter& filter) {
    return World->RayCastOne({position, direction, range}, hit, filter);
  };
  // An obstacle within range stops all of the ray, even if enemies stand in front of it: the ray is drawn
  // behind them and doesn't hurt them.
  const bool isBlocked =
      meets([](const QuibBody& body) { return BelongsTo<Obstacle>(body) || BelongsTo<Wall>(body); });
  // The bodies of dead enemies stay where they died, but are disabled.
  const bool isStopped =
      isBlocked || meets([](const QuibBody& body) { return body.IsEnabled && BelongsTo<Enemy>(body); });
  const float length = Mathf::Max((isStopped ? hit.Distance : range) - Barrel, 0.1f);
  // The ray grows gradually, or its end would jump to and fro while the ray grazes something.
  constexpr float Growth = 0.2f;  // seconds
  _length = Mathf::Min(length, Mathf::Lerp(_length.value_or(length), length, Place().Time().Delta / Growth));
  SetSorting(isBlocked || direction.y > 0 ? -1 : 1);
  Place().SetPosition(position + Vector2{0, Height} + direction * Barrel);
  if (SceneObject* ray = Effect().Find("Ray")) ray->Transform().LocalScale = {*_length, 1, 1};
  if (SceneObject* end = Effect().Find("End")) end->Transform().LocalPosition = {*_length, 0};
}

}  // namespace kelpo
