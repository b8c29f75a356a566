#pragma once

#include <memory>

#include "engine/picture/Texture.h"
#include "engine/stage/Component.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"

namespace kelpo {

// Shows the part of the world around its object, without perspective: on the screen, or in a texture.
class Camera final : public Component {
 public:
  Field<float> Size{this, "Size", 5};  // half the height of what it shows
  Field<int> Mask{this, "Mask", -1};   // one bit for each layer of objects that it shows
  Field<Color> Background{this, "Background", Color::Black};
  Field<int> Depth{this, "Depth"};  // cameras draw in this order

  // Into which it draws in every frame; none: the screen.
  std::shared_ptr<const Texture> Target;
  Handle<SceneObject> Followed;  // who runs is ahead of the middle; none: nobody

  Rect Area() const;                   // of the world
  Rect AreaFor(Vector2 pixels) const;  // on a picture of that size
  Vector2 Focus() const;               // where the followed one is; without him, the middle

  // Between the world and the pixels of the screen, which count from its lower left corner.
  Vector2 FromScreen(Vector2 pixel) const;
  Vector2 ToScreen(Vector2 point) const;

  // A new texture with what it shows now; null without a screen to draw on.
  std::shared_ptr<Texture> Capture(int width, int height);

 private:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace kelpo
