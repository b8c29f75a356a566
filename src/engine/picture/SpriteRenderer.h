#pragma once

#include <memory>

#include "engine/picture/Renderer.h"
#include "engine/picture/Sprite.h"
#include "foundation/Enumeration.h"

namespace kelpo {

ENUMERATION(SpriteMode, "Engine",
            Simple,    // as large as the sprite
            Tiled,     // the sprite, repeated over Size
            Sliced,    // stretched over Size, except for its borders
            ClipGauge  // as large as the sprite, which is cut into clips (see RenderProperties)
)

// Shows a sprite, placed by its pivot.
class SpriteRenderer final : public Renderer {
 public:
  Field<std::shared_ptr<const class Sprite>> Sprite{this, "Sprite"};
  Field<class Color> Color{this, "Color", Color::White};
  Field<SpriteMode> Mode{this, "Mode"};
  Field<Vector2> Size{this, "Size", {1, 1}};  // when it is tiled or sliced

  Rect Bounds() const override;

 private:
  void Draw(DrawList& list) override;
  Rect Area() const;
  const class Sprite* Shown() const;  // null: nothing
  void DrawSimple(DrawList& list, const Affine& place, const Tint& tint) const;
  void DrawClips(DrawList& list, const Affine& place) const;
};

}  // namespace kelpo
