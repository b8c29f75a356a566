#pragma once

#include <span>

#include "engine/picture/DrawList.h"
#include "foundation/Color.h"
#include "foundation/Vector2.h"

namespace kelpo {

// How a line looks; between its ends, width and colour change evenly.
struct LineLook {
  float StartWidth = 1, EndWidth = 1;
  Color StartColor = Color::White, EndColor = Color::White;
  bool IsLoop = false;  // its end is joined to its start
};

// Draws a line through the points, its edges smoothed.
void DrawLine(DrawList& list, std::span<const Vector2> points, const LineLook& look);

}  // namespace kelpo
