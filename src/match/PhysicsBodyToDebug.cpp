#include "match/PhysicsBodyToDebug.h"

#include "foundation/Color.h"
#include "foundation/Polygon.h"

namespace kelpo {

void PhysicsBodyToDebug::OnReturningToPool() {
  Shapes->Clear();
  DebugInfo = "";
  Id = -1;
  IsStatic = false;
  Position = Vector2::One * 100;
}

void PhysicsBodyToDebug::Draw(IDebugDrawer& drawer) {
  for (const auto& [points, isCircle] : *Shapes) {
    if (points.size() < 2) continue;
    const Polygon outline{isCircle ? GenerateCircle(points[0], points[1].x) : points};
    drawer.DrawPhysicsPolyWithText(isCircle ? Color::Red : Color::Orange, outline, Id, DebugInfo,
                                   isCircle ? Position() : points[0]);
  }
}

}  // namespace kelpo
