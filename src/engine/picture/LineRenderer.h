#pragma once

#include <vector>

#include "engine/picture/Line.h"
#include "engine/picture/Renderer.h"

namespace kelpo {

// Shows a line through points, which are relative to its object.
class LineRenderer final : public Renderer {
 public:
  Field<std::vector<Vector2>> Points{this, "Points"};
  Field<bool> IsLoop{this, "IsLoop"};
  Field<float> StartWidth{this, "StartWidth", 0.1f};
  Field<float> EndWidth{this, "EndWidth", 0.1f};
  Field<Color> StartColor{this, "StartColor", Color::White};
  Field<Color> EndColor{this, "EndColor", Color::White};

  Rect Bounds() const override;

 private:
  void Draw(DrawList& list) override;
};

}  // namespace kelpo
