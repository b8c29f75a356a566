#include "engine/widgets/Graphic.h"

#include "engine/picture/Sprite.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

Rect Graphic::Area() const {
  const RectTransform* rect = Owner().RectTransform();
  return rect == nullptr ? Rect{} : rect->Area();
}

const Sprite& Graphic::Plain() {
  static const std::shared_ptr<const Sprite> plain = Sprite::Whole(Texture::White());
  return *plain;
}

}  // namespace kelpo
