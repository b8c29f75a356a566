#include "foundation/DebugDrawer.h"

#include "foundation/Color.h"
#include "foundation/Mathf.h"
#include "foundation/Polygon.h"
#include "foundation/Rect.h"

namespace kelpo {

void DrawRect(IDebugDrawer& drawer, const Color& color, const Rect& rect) {
  DrawRectMinMax(drawer, color, rect.Min(), rect.Max());
}

void DrawRectMinMax(IDebugDrawer& drawer, const Color& color, Vector2 min, Vector2 max) {
  drawer.DrawPoly(color, Polygon{{min, {min.x, max.y}, max, {max.x, min.y}}});
}

void DrawRectCenterSize(IDebugDrawer& drawer, const Color& color, Vector2 center, Vector2 size) {
  DrawRectMinMax(drawer, color, center - size * 0.5f, center + size * 0.5f);
}

void DrawCircle(IDebugDrawer& drawer, const Color& color, Vector2 center, float radius) {
  drawer.DrawPoly(color, Polygon{GenerateCircle(center, radius)});
}

void DrawLine(IDebugDrawer& drawer, const Color& color, Vector2 start, Vector2 end) {
  drawer.DrawPoly(color, Polygon{{start, end}});
}

std::vector<Vector2> GenerateCircle(Vector2 center, float radius) {
  constexpr int count = 16;
  constexpr float step = 0.392699093f;  // pi / 8
  std::vector<Vector2> points;
  points.reserve(count);
  for (int i = 0; i < count; ++i) {
    const float angle = static_cast<float>(i) * step;
    points.push_back({center.x + Mathf::Sin(angle) * radius, center.y + Mathf::Cos(angle) * radius});
  }
  return points;
}

}  // namespace kelpo
