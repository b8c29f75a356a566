#pragma once

#include <memory>

#include "engine/picture/Texture.h"
#include "engine/stage/Component.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"

namespace kelpo {

// An orthographic camera, centred on its object. It draws to the screen or into a texture.
class Camera final : public Component {
 public:
  Field<float> Size{this, "Size", 5};  // half the visible area's height; half its width if that is smaller
  Field<int> Mask{this, "Mask", -1};   // one bit for each layer of objects that it shows
  Field<Color> Background{this, "Background", Color::Black};
  Field<int> Depth{this, "Depth"};  // cameras draw in this order

  // The texture that it draws into in every frame; null: the screen.
  std::shared_ptr<const Texture> Target;
  // The game sets this to the object that the camera follows; null: none.
  Handle<SceneObject> Followed;
  // How far the target under the mouse pointer is drawn from where shots hit it. The game sets it.
  Vector2 TargetShift;

  Rect Area() const;                   // the visible part of the world
  Rect AreaFor(Vector2 pixels) const;  // the same for a picture of that size
  Vector2 Focus() const;               // the position of Followed, or of the camera itself

  // Convert between world positions and screen pixels, which count from the lower left corner.
  Vector2 FromScreen(Vector2 pixel) const;
  Vector2 ToScreen(Vector2 point) const;

  // Draws the camera's view into a new texture. Returns null if there is no Device.
  std::shared_ptr<Texture> Capture(int width, int height);

 private:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace kelpo
