#pragma once

#include "physics/QuibShape.h"

namespace kelpo {

// A circle that moves with its body.
class QuibCircle final : public QuibShape {
 public:
  QuibCircle() : QuibShape(ShapeType::Circle) {}

  void InitializeFromWorldSpace(Vector2 worldSpaceOrigin, float radius);
  void ApplyBodyPosition() override;

  Vector2 Origin() const { return _worldSpaceOrigin; }
  float Radius() const { return _radius; }

 private:
  void ComputeMetrics() override;
  bool ShapeQueryPoint(Vector2 point) const override;
  bool ShapeQueryCircle(Vector2 origin, float radius) const override;
  bool ShapeRayCast(const QuibRayCast& ray, QuibRayResult& result) const override;
  bool ShapeCircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result) const override;

  Vector2 _worldSpaceOrigin;
  Vector2 _bodySpaceOrigin;
  float _radius = 0;
};

}  // namespace kelpo
