#include "engine/stage/Transform.h"

#include "engine/stage/RectTransform.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

const Transform* Transform::Parent() const {
  const SceneObject* parent = Owner().Parent();
  return parent == nullptr ? nullptr : &parent->Transform();
}

const Matrix& Transform::ToWorld() const {
  if (!_isKnown) {
    const Transform* above = Parent();
    _toWorld = Matrix::Of(LocalPosition, LocalAngles, LocalScale);
    if (above != nullptr) _toWorld = above->ToWorld() * _toWorld;
    _isKnown = true;
  }
  return _toWorld;
}

void Transform::Moved() {
  if (class RectTransform* rect = Owner().RectTransform()) rect->FollowTransform();
  Invalidate();
}

void Transform::Invalidate() {
  if (!_isKnown) return;
  _isKnown = false;
  for (const auto& child : Owner().Children()) child->Transform().Invalidate();
}

void Transform::SetPosition(Vector3 position) {
  const Transform* above = Parent();
  LocalPosition = above == nullptr ? position : above->ToWorld().Inverse().Point(position);
}

// The rotation in the world, from the angles of this object and all above it. Scales don't matter.
Matrix Transform::WorldRotation() const {
  const Transform* above = Parent();
  const Matrix own = Matrix::Rotation(LocalAngles);
  return above == nullptr ? own : above->WorldRotation() * own;
}

Vector3 Transform::Angles() const { return WorldRotation().Angles(); }

void Transform::SetAngles(Vector3 angles) {
  const Transform* above = Parent();
  LocalAngles =
      above == nullptr ? angles : (above->WorldRotation().Inverse() * Matrix::Rotation(angles)).Angles();
}

void Transform::SetWorld(const Matrix& world) {
  const Transform* above = Parent();
  const Matrix local = above == nullptr ? world : above->ToWorld().Inverse() * world;
  LocalPosition = local.Origin;
  LocalAngles = local.Angles();
  LocalScale = local.Scale();
}

}  // namespace kelpo
