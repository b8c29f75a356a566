#pragma once

#include <span>
#include <vector>

#include "physics/QuibMath.h"
#include "physics/QuibShape.h"

namespace kelpo {

// A convex polygon. Its points run clockwise, so that the normals of its edges point outwards; edge i runs
// from point i to the next.
class QuibPolygon final : public QuibShape {
 public:
  QuibPolygon() : QuibShape(ShapeType::Polygon) {}

  // Takes points in world coordinates, for a polygon that gets its body later, or never.
  void InitializeFromWorldVertices(std::span<const Vector2> vertices);
  // Takes points in the coordinates of the body.
  void InitializeFromBodyVertices(std::span<const Vector2> vertices);

  void ApplyBodyPosition() override;
  void Reset() override;

  std::span<const Vector2> Vertices() const { return _worldVertices; }
  std::span<const physics::Axis> Axes() const { return _worldAxes; }
  bool ContainsPoint(Vector2 worldPoint) const;
  // The same, but only tests the edges that face in the direction of the normal.
  bool ContainsPointPartial(Vector2 worldPoint, Vector2 worldNormal) const;

 private:
  void ComputeMetrics() override;
  float ComputeArea() const;
  float ComputeInertia() const;
  bool ShapeQueryPoint(Vector2 point) const override;
  bool ShapeQueryCircle(Vector2 origin, float radius) const override;
  bool ShapeRayCast(const QuibRayCast& ray, QuibRayResult& result) const override;
  bool ShapeCircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result) const override;
  bool CircleCastVertices(const QuibRayCast& ray, float radius, QuibRayResult& result) const;
  bool CircleCastEdges(const QuibRayCast& ray, float radius, QuibRayResult& result) const;

  std::vector<Vector2> _worldVertices;
  std::vector<physics::Axis> _worldAxes;
  std::vector<Vector2> _bodyVertices;  // empty for one in world coordinates that has no body yet
  std::vector<physics::Axis> _bodyAxes;
};

}  // namespace kelpo
