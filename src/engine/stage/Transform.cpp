#include "engine/stage/Transform.h"

#include "engine/stage/RectTransform.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

const Transform* Transform::Above() const {
  const SceneObject* parent = Owner().Parent();
  return parent == nullptr ? nullptr : &parent->Transform();
}

const Matrix& Transform::ToWorld() const {
  if (!_isKnown) {
    const Transform* above = Above();
    _toWorld = Matrix::Of(LocalPosition, LocalAngles, LocalScale);
    if (above != nullptr) _toWorld = above->ToWorld() * _toWorld;
    _isKnown = true;
  }
  return _toWorld;
}

void Transform::Moved() {
  if (class RectTransform* rect = Owner().RectTransform()) rect->FollowTransform();
  Forget();
}

void Transform::Forget() {
  if (!_isKnown) return;
  _isKnown = false;
  for (const auto& child : Owner().Children()) child->Transform().Forget();
}

void Transform::SetPosition(Vector3 position) {
  const Transform* above = Above();
  LocalPosition = above == nullptr ? position : above->ToWorld().Inverse().Point(position);
}

// The rotation in the world, from the angles of this object and all above it. Scales don't matter.
Matrix Transform::Turn() const {
  const Transform* above = Above();
  const Matrix own = Matrix::Turned(LocalAngles);
  return above == nullptr ? own : above->Turn() * own;
}

Vector3 Transform::Angles() const { return Turn().Angles(); }

void Transform::SetAngles(Vector3 angles) {
  const Transform* above = Above();
  LocalAngles = above == nullptr ? angles : (above->Turn().Inverse() * Matrix::Turned(angles)).Angles();
}

void Transform::SetWorld(const Matrix& world) {
  const Transform* above = Above();
  const Matrix local = above == nullptr ? world : above->ToWorld().Inverse() * world;
  LocalPosition = local.Origin;
  LocalAngles = local.Angles();
  LocalScale = local.Scale();
}

}  // namespace kelpo
