#include "match/weapons/FlameThrowerWeapon.h"

#include <algorithm>
#include <array>

#include "entities/Container.h"
#include "foundation/Color.h"
#include "foundation/Polygon.h"
#include "foundation/Vector2Extention.h"
#include "match/BodyAspect.h"
#include "match/effects/FlamethrowerBurningStatusEffect.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "physics/Collision.h"
#include "physics/QuibBody.h"
#include "physics/QuibPolygon.h"

namespace kelpo {

void FlameThrowerWeapon::Draw(IDebugDrawer& drawer) {
  if (IsCurrent() && Player->IsUsingWeapon()) drawer.DrawPoly(Color::Blue, {CurrentConeShape()});
}

void FlameThrowerWeapon::PerformShoot() {
  // Polygons must be convex, which a cone of more than 180 degrees isn't. So it is tested in triangles.
  const std::vector<Vector2> cone = CurrentConeShape();
  std::vector<QuibPolygon> triangles(cone.size() - 2);
  for (std::size_t i = 0; i < triangles.size(); ++i)
    triangles[i].InitializeFromWorldVertices(std::array{cone[i], cone[i + 1], cone.back()});

  const float damage = DamageMultiplier() * Damage();
  for (Enemy* enemy : GetAll<Enemy>()) {
    const QuibShape& body = *enemy->BodyAspect->Body->Shapes().front();
    if (std::ranges::none_of(triangles, [&](const auto& it) { return Collision::Overlap(it, body); }))
      continue;
    Hit(*enemy, damage);
    enemy->StatusEffectHolder->ApplyStatusEffect(
        *Player, StatusEffectType::FlamethrowerBurning, DotDuration(), [&](StatusEffectBase& effect) {
          auto& burning = static_cast<FlamethrowerBurningStatusEffect&>(effect);
          burning.Damage = DotDamage();
          burning.DamageDelayMs = DotDelay();
        });
  }
  if (DamageEmitted) DamageEmitted(damage);
}

std::vector<Vector2> FlameThrowerWeapon::CurrentConeShape() const {
  const Vector2 aim = Vector2::ClampMagnitude(Profile->Input->DirectionAxis, 1);
  const float angle = ShootScatter();
  const int edges = angle > 180 ? 6 : 3;  // three edges around the player would cut off too much
  std::vector<Vector2> points;
  for (int i = edges; i >= 0; --i) {
    const Vector2 point =
        ShootDistance() * Vector2Extention::DegreeToVector2(angle / float(edges) * float(i) - angle * 0.5f);
    points.push_back(Position() +
                     Vector2{point.x * aim.x - point.y * aim.y, point.y * aim.x + point.x * aim.y});
  }
  points.push_back(Position());
  return points;
}

}  // namespace kelpo
