#pragma once

#include <memory>

#include "engine/picture/Sprite.h"
#include "engine/widgets/Graphic.h"
#include "foundation/Enumeration.h"

namespace kelpo {

ENUMERATION(PictureMode, "Engine",
            Simple,  // stretched over the rectangle
            Sliced,  // stretched, but its borders keep their size
            Tiled    // repeated
)

// Where the filled part of a picture begins: at an edge, or at the top and then clockwise.
ENUMERATION(FillFrom, "Engine", Left, Right, Bottom, Top, Clock)

// Shows a sprite on a canvas; without one, a plain colour. If the sprite is bound to a view model, nothing is
// shown until there is one.
class Picture final : public Graphic {
 public:
  Field<std::shared_ptr<const class Sprite>> Sprite{this, "Sprite"};
  Field<PictureMode> Mode{this, "Mode"};
  Field<bool> KeepsShape{this, "KeepsShape"};  // simple ones: as large as fits, not stretched
  Field<bool> Covers{this, "Covers"};          // simple ones: not stretched, but cut to the rectangle
  Field<float> FillAmount{this, "FillAmount", 1, &Picture::ClampFill};  // simple ones: visible part, 0 to 1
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
