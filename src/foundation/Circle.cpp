#include "foundation/Circle.h"

#include <fmt/format.h>

#include "foundation/Equality.h"
#include "foundation/Rnd.h"

namespace kelpo {

bool Circle::IntersectsSector(const Circle& sectorCircle, Vector2 direction, float angle) const {
  if (!IntersectsCircle(sectorCircle)) return false;
  const float distance = Vector2::Distance(Center, sectorCircle.Center);
  if (distance < Radius) return true;
  const float halfWidthSeen = Mathf::Asin(Radius / distance) * Mathf::Rad2Deg;
  return Vector2::Angle(Center - sectorCircle.Center, direction) < angle * 0.5f + halfWidthSeen;
}

Vector2 Circle::GetRndPointInside(Rnd& rnd) const {
  const float distance = rnd.Value();
  const float turn = rnd.Value();
  return Center + Vector2::Rotate(Vector2::Right * Radius * distance, turn * 360);
}

std::string Circle::ToString() const { return fmt::format("Circle({}, {})", Center.ToString(), Radius); }

bool operator==(const Circle& a, const Circle& b) {
  return a.Center.Equals(b.Center) && ExactEqual(a.Radius, b.Radius);
}

}  // namespace kelpo
