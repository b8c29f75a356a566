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

  // A whole texture, placed by its middle.
  static std::shared_ptr<Sprite> Whole(std::shared_ptr<const class Texture> texture,
                                       float pixelsPerUnit = 100);

  Vector2 Size() const;  // in units
  Rect Area() const;     // around the pivot

  // The largest part, around its middle, that has the shape of an area: it covers that undistorted.
  Rect PartCovering(Vector2 size) const;
};

// Draws the sprite over an area of the given space; or only the part of it that is named in parts of
// the sprite, from its lower left corner.
void DrawSprite(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area, const Tint& tint,
                const Rect& part = {0, 0, 1, 1});

// Repeats the sprite from the lower left corner of the area on.
void DrawTiled(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area, const Tint& tint);

// Stretches the sprite between its borders; they are as wide as `unitsPerPixel` says.
void DrawSliced(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area, const Tint& tint,
                float unitsPerPixel);

}  // namespace kelpo
