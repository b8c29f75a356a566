#pragma once

#include <optional>
#include <span>
#include <vector>

#include "foundation/Line2.h"
#include "foundation/Rect.h"

namespace kelpo {

// Clips axis-aligned segments to their parts inside or outside a rectangle.
namespace AaSegmentHelper {

std::vector<Line2> CutInsideRectangle(std::span<const Line2> segments, const Rect& rect);
std::vector<Line2> CutOutsideRectangle(std::span<const Line2> segments, const Rect& rect);

// The inner rectangle projected onto the nearest side of the outer one; none if it isn't inside.
std::optional<Line2> GetProjectionOnClosestOutsideEdgeIfInside(const Rect& inner, const Rect& outer);

}  // namespace AaSegmentHelper
}  // namespace kelpo
