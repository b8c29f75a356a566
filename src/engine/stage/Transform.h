#pragma once

#include "engine/stage/Component.h"
#include "engine/stage/Matrix.h"
#include "foundation/Vector2.h"
#include "foundation/Vector3.h"

namespace kelpo {

// An object's position, rotation and scale: stored relative to its parent, and computed for the world. Every
// object has one. Angles are degrees about x, y and z; there is no perspective, so turning about x or y makes
// things look lower or narrower.
class Transform final : public Component {
 public:
  Field<Vector3> LocalPosition{this, "LocalPosition", {0, 0, 0}, &Transform::Moved};
  Field<Vector3> LocalAngles{this, "LocalAngles", {0, 0, 0}, &Transform::Moved};
  Field<Vector3> LocalScale{this, "LocalScale", {1, 1, 1}, &Transform::Moved};

  Vector3 Position() const { return ToWorld().Origin; }
  Vector2 FlatPosition() const { return static_cast<Vector2>(Position()); }
  void SetPosition(Vector3 position);
  Vector3 Angles() const;
  void SetAngles(Vector3 angles);
  Vector3 Scale() const { return ToWorld().Scale(); }

  // The transform from this object's space to the world.
  const Matrix& ToWorld() const;
  void SetWorld(const Matrix& world);

 private:
  friend class SceneObject;

  const Transform* Parent() const;
  Matrix WorldRotation() const;
  void Moved();
  void Invalidate();  // discards _toWorld, here and in all objects below

  mutable Matrix _toWorld;
  mutable bool _isKnown = false;  // _toWorld is valid, and so is that of all objects above
};

}  // namespace kelpo
