#pragma once

#include "engine/picture/LineRenderer.h"
#include "engine/picture/SpriteRenderer.h"

namespace kelpo {

// The path that a perk will take, and the area that it will affect.
class PlayerInformerPerkArcWidget final : public Component {
 public:
  Field<float> BezierSpacing{this, "BezierSpacing", 0.1f};
  Field<Handle<LineRenderer>> Line{this, "Line"};
  Field<Handle<SpriteRenderer>> Area{this, "Area"};

  void SetupPerkArc(float distance, float radius, const Color& color);
  void UpdateArc(Vector2 axis);  // the aim, as a fraction of the distance

 private:
  float _distance = 0;
};

}  // namespace kelpo
