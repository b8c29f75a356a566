#pragma once

#include "physics/QuibAABB.h"

namespace kelpo {

class Object;

// A part of a body. It stores its geometry twice: in the coordinates of the body, for queries, and in those
// of the world, for collisions.
class QuibShape {
 public:
  enum class ShapeType { Circle, Polygon };

  Object* UserData = nullptr;  // free for the caller

  virtual ~QuibShape() = default;
  QuibShape(const QuibShape&) = delete;
  QuibShape& operator=(const QuibShape&) = delete;

  ShapeType Type() const { return _type; }
  QuibBody* Body() const { return _body; }
  float Area() const { return _area; }
  float Mass() const { return _area; }        // every shape has a density of 1
  float Inertia() const { return _inertia; }  // for a mass of 1, around the body's position
  const QuibAABB& AABB() const { return _worldSpaceAABB; }

  void AssignBody(QuibBody& body) {
    _body = &body;
    ComputeMetrics();
  }
  virtual void ApplyBodyPosition() = 0;  // called when the body has moved
  virtual void Reset();

  // Queries in the coordinates of the body.
  bool QueryPoint(Vector2 point) const { return _bodySpaceAABB.QueryPoint(point) && ShapeQueryPoint(point); }
  bool QueryCircle(Vector2 origin, float radius) const {
    return _bodySpaceAABB.QueryCircleApprox(origin, radius) && ShapeQueryCircle(origin, radius);
  }
  bool RayCast(const QuibRayCast& ray, QuibRayResult& result) const {
    return _bodySpaceAABB.RayCast(ray) && ShapeRayCast(ray, result);
  }
  bool CircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result) const {
    return _bodySpaceAABB.CircleCastApprox(ray, radius) && ShapeCircleCast(ray, radius, result);
  }

 protected:
  explicit QuibShape(ShapeType type) : _type(type) {}

  virtual void ComputeMetrics() = 0;
  virtual bool ShapeQueryPoint(Vector2 point) const = 0;
  virtual bool ShapeQueryCircle(Vector2 origin, float radius) const = 0;
  virtual bool ShapeRayCast(const QuibRayCast& ray, QuibRayResult& result) const = 0;
  virtual bool ShapeCircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result) const = 0;

  bool CircleRayCast(Vector2 origin, float sqrRadius, const QuibRayCast& ray, QuibRayResult& result) const;

  QuibAABB _worldSpaceAABB;
  QuibAABB _bodySpaceAABB;
  float _area = 0;
  float _inertia = 0;

 private:
  const ShapeType _type;
  QuibBody* _body = nullptr;
};

inline QuibBody* QuibRayResult::Body() const { return Shape == nullptr ? nullptr : Shape->Body(); }

}  // namespace kelpo
