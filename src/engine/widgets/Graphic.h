#pragma once

#include "engine/picture/Affine.h"
#include "engine/stage/Component.h"
#include "engine/stage/RectTransform.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"

namespace kelpo {

class DrawList;
struct Sprite;

// Whatever is seen on a canvas. It fills the rectangle of its object; what comes later in the tree
// covers what comes earlier.
class Graphic : public Component {
 public:
  Field<class Color> Color{this, "Color", Color::White};
  Field<bool> CatchesPointer{this, "CatchesPointer", true};  // or what lies below it is pressed

  class Color Shade = Color::White;  // from the state of a button: it is multiplied with the colour

  Rect Area() const;  // of its rectangle

  // `place` leads from the object's own space to the screen; the colour is its own with the
  // shade, as far as it is faded in.
  virtual void Draw(DrawList& list, const Affine& place, const class Color& color) = 0;

 protected:
  static const Sprite& Plain();  // a white one, for areas of one colour
};

}  // namespace kelpo
