#pragma once

#include <vector>

#include "foundation/Color.h"
#include "foundation/Vector2.h"

namespace kelpo {

class SceneObject;

// A polygon in one colour: filled, with a line around it, or both.
struct FlatShape {
  class Color Color;
  float CornerWidth = 0.02f;  // of the line
  bool FillEnable = true;
  bool CornerEnable = true;
  int SortingOrder = 0;

  void ShowOn(SceneObject& object, const std::vector<Vector2>& polygon) const;  // replaces an earlier shape
};

}  // namespace kelpo
