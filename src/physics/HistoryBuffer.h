#pragma once

#include <vector>

#include "physics/QuibAABB.h"
#include "physics/QuibMath.h"

namespace kelpo {

// The position of a body at one moment. Converts between the coordinates of the body and of the world.
struct HistoryRecord {
  QuibAABB Aabb;
  Vector2 Position;
  Vector2 Facing{1, 0};

  Vector2 WorldToBodyPoint(Vector2 v) const { return QuibMath::InvRotate(v - Position, Facing); }
  Vector2 WorldToBodyDirection(Vector2 v) const { return QuibMath::InvRotate(v, Facing); }
  Vector2 BodyToWorldPoint(Vector2 v) const { return QuibMath::Rotate(v, Facing) + Position; }
  Vector2 BodyToWorldDirection(Vector2 v) const { return QuibMath::Rotate(v, Facing); }

  QuibRayCast WorldToBodyRay(const QuibRayCast& ray) const {
    return {WorldToBodyPoint(ray.Origin), WorldToBodyDirection(ray.Direction), ray.Distance};
  }
  physics::Axis BodyToWorldAxis(const physics::Axis& axis) const {
    const Vector2 normal = BodyToWorldDirection(axis.Normal);
    return {normal, axis.Width + Vector2::Dot(normal, Position)};
  }
};

// The latest states of a body. A new one overwrites the oldest.
class HistoryBuffer {
 public:
  void Initialize(int capacity);  // clears the buffer; with capacity 0 it stores nothing
  int Count() const { return _count; }
  bool IsEmpty() const { return _count == 0; }

  void Store(const HistoryRecord& record);

  // 0 is the newest state. A number that is too high gives the oldest one. The buffer must not be empty.
  const HistoryRecord& Get(int numBehind) const;

 private:
  std::vector<HistoryRecord> _data;
  int _count = 0;
  int _start = 0;  // the next slot to write
};

}  // namespace kelpo
