#pragma once

#include <memory>

#include "engine/picture/Sprite.h"
#include "engine/widgets/Graphic.h"
#include "foundation/Enumeration.h"

namespace kelpo {

ENUMERATION(PictureMode, "Engine",
            Simple,  // stretched over the rectangle
            Sliced,  // so, but its borders keep their size
            Tiled    // repeated
)

// From where a picture is filled up: an edge, or the top and on like a clock.
ENUMERATION(FillFrom, "Engine", Left, Right, Bottom, Top, Clock)

// Shows a sprite on a canvas; without one, a plain colour. A bound sprite may come late, or never: until then
// nothing is seen.
class Picture final : public Graphic {
 public:
  Field<std::shared_ptr<const class Sprite>> Sprite{this, "Sprite"};
  Field<PictureMode> Mode{this, "Mode"};
  Field<bool> KeepsShape{this, "KeepsShape"};  // as large as fits, not stretched; simple ones
  Field<bool> Covers{this, "Covers"};          // not stretched, but cut to the rectangle; simple ones
  Field<float> FillAmount{this, "FillAmount", 1, &Picture::ClampFill};  // of a simple one; 0 to 1
  Field<enum FillFrom> FillFrom{this, "FillFrom"};

  void Draw(DrawList& list, const Affine& place, const class Color& color) override;

 private:
  void ClampFill();
  bool IsBound() const;
  Rect Shape() const;
  void DrawClock(DrawList& list, const class Sprite& sprite, const Affine& place, const Rect& area,
                 const Tint& tint) const;
};

}  // namespace kelpo
