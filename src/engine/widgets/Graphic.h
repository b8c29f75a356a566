#pragma once

#include "engine/picture/Affine.h"
#include "engine/stage/Component.h"
#include "engine/stage/RectTransform.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"

namespace kelpo {

class DrawList;
struct Sprite;

// The base of everything visible on a canvas. A graphic fills the rectangle of its object. Objects that come
// later in the tree cover earlier ones.
class Graphic : public Component {
 public:
  Field<class Color> Color{this, "Color", Color::White};
  Field<bool> CatchesPointer{this, "CatchesPointer", true};  // false: presses go to what lies below it
  // true: can be pressed as soon as it appears, even if the player has just tapped something else there. For
  // buttons that only go on with what that tap began.
  Field<bool> CatchesQuickTaps{this, "CatchesQuickTaps"};

  class Color Shade = Color::White;  // set by a button for its state; multiplied with the colour

  Rect Area() const;  // the object's rectangle, in its own space

  // `place` transforms from the object's space to the screen. `color` is the final colour, with the shade and
  // the opacity of all groups above.
  virtual void Draw(DrawList& list, const Affine& place, const class Color& color) = 0;

 protected:
  static const Sprite& Plain();  // a white one, for areas of one colour
};

}  // namespace kelpo
