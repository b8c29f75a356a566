#include "engine/widgets/Label.h"

namespace kelpo {

const class Text& Label::Set() const {
  const Rect area = Area();
  if (!_set || !(_area == area)) {
    _set.emplace(Text(), TextStyle{Font, FontSize, Outline, 1.2f, Across, Down, IsWrapped}, area);
    _area = area;
  }
  return *_set;
}

void Label::Draw(DrawList& list, const Affine& place, const class Color& color) {
  Set().Draw(list, place, color, OutlineColor->WithAlpha(color.a));
}

}  // namespace kelpo
