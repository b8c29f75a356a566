#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

struct Color;
class IDebugDrawer;
class Polygon;
struct Rect;

// Something that draws its shapes when the debug tools are on.
class IDebugDrawable {
 public:
  virtual ~IDebugDrawable() = default;
  virtual void Draw(IDebugDrawer& drawer) = 0;
};

// Draws debug shapes over the picture of the match.
class IDebugDrawer {
 public:
  virtual ~IDebugDrawer() = default;

  bool DrawGrid = false;
  Vector2 CurrentPlayerPosition;
  const std::vector<IDebugDrawable*>* DebugDrawables = nullptr;  // not owned; the owner may change the list

  virtual void DrawPoly(const Color& color, const Polygon& polygon) = 0;
  virtual void DrawPolyWithText(const Color& color, const Polygon& polygon, std::int64_t id,
                                const std::string& text, Vector2 position) = 0;
  virtual void DrawPhysicsPolyWithText(const Color& color, const Polygon& polygon, std::int64_t id,
                                       const std::string& text, Vector2 position) = 0;
};

void DrawRect(IDebugDrawer& drawer, const Color& color, const Rect& rect);
void DrawRectMinMax(IDebugDrawer& drawer, const Color& color, Vector2 min, Vector2 max);
void DrawRectCenterSize(IDebugDrawer& drawer, const Color& color, Vector2 center, Vector2 size);
void DrawCircle(IDebugDrawer& drawer, const Color& color, Vector2 center, float radius);
void DrawLine(IDebugDrawer& drawer, const Color& color, Vector2 start, Vector2 end);

// 16 points, clockwise from the top.
std::vector<Vector2> GenerateCircle(Vector2 center, float radius);

}  // namespace kelpo
