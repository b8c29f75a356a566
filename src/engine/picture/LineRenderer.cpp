#include "engine/picture/LineRenderer.h"

#include <algorithm>

namespace kelpo {

Rect LineRenderer::Bounds() const {
  const float half = std::max<float>(StartWidth, EndWidth) / 2;
  return ToWorld().BoundsOf(BoundsOf(Points()).Expand({half, half}));
}

void LineRenderer::Draw(DrawList& list) {
  const Affine place = ToWorld();
  std::vector<Vector2> points = Points;
  std::ranges::transform(points, points.begin(), place);
  const float scale = place.ScaleY();
  DrawLine(list, points, {StartWidth * scale, EndWidth * scale, Lit(StartColor), Lit(EndColor), IsLoop});
}

}  // namespace kelpo
