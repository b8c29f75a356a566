#include "presentation/shapes/FlatShape.h"

#include "engine/picture/LineRenderer.h"
#include "engine/stage/SceneObject.h"
#include "presentation/shapes/Triangulator.h"

namespace kelpo {

void FlatShape::ShowOn(SceneObject& object, const std::vector<Vector2>& polygon) const {
  auto& fill = object.GetOrAdd<MeshRenderer>();
  fill.SetEnabled(FillEnable);
  fill.SetMesh(FilledPolygon(polygon));
  fill.Color = Color;
  auto& corner = object.GetOrAdd<LineRenderer>();
  corner.SetEnabled(CornerEnable);
  corner.Points = polygon;
  corner.IsLoop = true;
  corner.StartWidth = corner.EndWidth = CornerWidth;
  corner.StartColor = corner.EndColor = Color;
  fill.SortingOrder = corner.SortingOrder = SortingOrder;
}

}  // namespace kelpo
