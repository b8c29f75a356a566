#pragma once

#include <memory>
#include <string>

#include "engine/picture/Affine.h"
#include "engine/picture/DrawList.h"
#include "engine/picture/Texture.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

// A picture on a texture, with a name, a scale and the point by which it is placed.
struct Sprite {
  std::string Name{};
  std::shared_ptr<const class Texture> Texture{};
  int X = 0, Y = 0, Width = 0, Height = 0;  // in pixels, from the texture's upper left corner
  float PixelsPerUnit = 100;
  Vector2 Pivot{0, 0};                           // in pixels, from the sprite's lower left corner
  int Left = 0, Bottom = 0, Right = 0, Top = 0;  // borders that keep their size when it is stretched

  // A sprite of the whole texture, with its pivot in the middle.
  static std::shared_ptr<Sprite> Whole(std::shared_ptr<const class Texture> texture,
                                       float pixelsPerUnit = 100);

  Vector2 Size() const;  // in units
  Rect Area() const;     // around the pivot

  // The largest part around the middle that has the aspect ratio of `size`: it fills such an area
  // undistorted. In fractions of the sprite, as DrawSprite takes it.
  Rect PartCovering(Vector2 size) const;
};

// Draws the sprite, or a part of it, over `area` in the space of `place`. `part` is in fractions of the
// sprite, from its lower left corner.
void DrawSprite(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area, const Tint& tint,
                const Rect& part = {0, 0, 1, 1});

// Fills the area with repeated sprites, beginning at its lower left corner.
void DrawTiled(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area, const Tint& tint);

// Stretches the sprite except for its borders (nine-slice), which are scaled by `unitsPerPixel`.
void DrawSliced(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area, const Tint& tint,
                float unitsPerPixel);

}  // namespace kelpo
