#include "engine/picture/Camera.h"

#include <algorithm>

#include "engine/picture/Device.h"
#include "engine/picture/Painter.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void Camera::OnEnable() { Owner().Stage().The<Painter>().Add(*this); }
void Camera::OnDisable() { Owner().Stage().The<Painter>().Remove(*this); }

Rect Camera::Area() const {
  const Vector2 pixels =
      Target != nullptr ? Vector2{static_cast<float>(Target->Width()), static_cast<float>(Target->Height())}
                        : Owner().Stage().The<Painter>().ScreenSize();
  return AreaFor(pixels);
}

Rect Camera::AreaFor(Vector2 pixels) const {
  const float height = 2 * Size * std::max(1.0f, pixels.y / pixels.x);
  const Vector2 size{height * pixels.x / pixels.y, height};
  return Rect::FromCenterSize(Owner().Transform().FlatPosition(), size);
}

Vector2 Camera::Focus() const { return (Followed ? *Followed : Owner()).Transform().FlatPosition(); }

Vector2 Camera::FromScreen(Vector2 pixel) const {
  const Rect area = Area();
  return area.Min() + pixel / Owner().Stage().The<Painter>().ScreenSize() * area.Size();
}

Vector2 Camera::ToScreen(Vector2 point) const {
  const Rect area = Area();
  return (point - area.Min()) / area.Size() * Owner().Stage().The<Painter>().ScreenSize();
}

std::shared_ptr<Texture> Camera::Capture(int width, int height) {
  Device* device = Device::Current();
  if (device == nullptr) return nullptr;
  const Texture target(width, height);
  Owner().Stage().The<Painter>().Draw(*this, &target);
  return std::make_shared<Texture>(device->Read(&target));
}

}  // namespace kelpo
