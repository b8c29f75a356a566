#include "engine/widgets/Label.h"

#include <algorithm>

namespace kelpo {

const class Text& Label::Typeset() const {
  const Rect area = Area();
  if (_typeset && _area == area) return *_typeset;
  _area = area;
  TextStyle style{.Font = Font,
                  .Size = FontSize,
                  .Outline = Outline,
                  .Across = Across,
                  .Down = Down,
                  .IsWrapped = IsWrapped};
  _preferred = _typeset.emplace(Text(), style, area).Size();
  const auto isTooLarge = [&] {
    const Vector2 size = _typeset->Size();
    return size.x > area.width || size.y > area.height;
  };
  while (MinFontSize > 0 && style.Size > MinFontSize && isTooLarge()) {
    style.Size = std::max(style.Size * 0.95f, MinFontSize());
    _typeset.emplace(Text(), style, area);
  }
  return *_typeset;
}

void Label::Draw(DrawList& list, const Affine& place, const class Color& color) {
  Typeset().Draw(list, place, color, OutlineColor->WithAlpha(color.a));
}

}  // namespace kelpo
