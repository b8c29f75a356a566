#include "match/perks/Wall.h"

#include "foundation/Polygon.h"
#include "foundation/Vector2Extention.h"
#include "match/PhysicsHelpers.h"
#include "match/Timer.h"
#include "match/players/Profile.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

constexpr int SegmentsCount = 40;  // of the outline
constexpr int ObstaclesCount = 10;
constexpr float ObstacleWidth = 0.3f;  // half the thickness of an obstacle
constexpr float Overlap = 0.15f;       // of an obstacle with its neighbours
constexpr float IsometricCoefficient = 0.8f;

// The piece of the wall between two points. Its corners are slightly uneven, but equal on client and server.
Polygon Piece(Vector2 from, Vector2 to) {
  using Vector2Extention::RadianToVector2;
  const float back = Vector2Extention::AngleInRadians(from - to);
  const Vector2 right = ObstacleWidth * RadianToVector2(back - Mathf::PI / 2);
  const Vector2 left = ObstacleWidth * RadianToVector2(back + Mathf::PI / 2);
  const Vector2 end = to + Overlap * RadianToVector2(back - Mathf::PI);
  const Vector2 start = from + Overlap * RadianToVector2(back);
  return {{end + right + Vector2{0, 0.01f}, end + left + Vector2{0, 0.02f}, start + left + Vector2{0, 0.03f},
           start + right + Vector2{0, 0.04f}}};
}

}  // namespace

bool Wall::ContainsPoint(Vector2 point) const {
  const Vector2 offset = (point - Position()) / Vector2{Radius, Radius * IsometricCoefficient};
  return offset.SqrMagnitude() < 1;
}

std::vector<Vector2> Wall::Polygon() const {
  std::vector<Vector2> points;
  for (int i = 0; i < SegmentsCount; ++i) points.push_back(PointAt(float(i) * 2 * Mathf::PI / SegmentsCount));
  return points;
}

void Wall::Step() {
  if (Timer->IsFinished()) DestroySelf();
}

Profile* Wall::KillAssistTriggeredBy() const { return CreatorProfile; }

Vector2 Wall::PointAt(float angle) const {
  return Position() + Radius * Vector2{Mathf::Cos(angle), IsometricCoefficient * Mathf::Sin(angle)};
}

void Wall::CreatePhysicsBodies() {
  for (int i = 1; i <= ObstaclesCount; ++i) {
    const auto point = [&](int index) { return PointAt(float(index) * (2 * Mathf::PI) / ObstaclesCount); };
    _bodies.push_back(
        &CreatePolygonBody(*QuibWorld, this, true, Vector2::Zero, Piece(point(i - 1), point(i)), true));
  }
}

void Wall::DestroyPhysicsBodies() {
  for (QuibBody* body : _bodies) QuibWorld->DestroyBody(body);
  _bodies.clear();
}

}  // namespace kelpo
