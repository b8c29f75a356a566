#include "engine/picture/TextRenderer.h"

namespace kelpo {

const class Text& TextRenderer::Typeset() const {
  if (!_text) {
    _text.emplace(Text(),
                  TextStyle{.Font = Font, .Size = Size, .Outline = Outline, .Across = Across, .Down = Down},
                  Rect{});
  }
  return *_text;
}

Rect TextRenderer::Bounds() const { return ToWorld().BoundsOf(Typeset().Area()); }

void TextRenderer::Draw(DrawList& list) { Typeset().Draw(list, ToWorld(), Lit(Color), OutlineColor); }

}  // namespace kelpo
