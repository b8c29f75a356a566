#include "engine/picture/TextRenderer.h"

namespace kelpo {

const class Text& TextRenderer::Set() const {
  if (!_text) {
    _text.emplace(Text(),
                  TextStyle{.Font = Font, .Size = Size, .Outline = Outline, .Across = Across, .Down = Down},
                  Rect{});
  }
  return *_text;
}

Rect TextRenderer::Bounds() const { return ToWorld().Around(Set().Area()); }

void TextRenderer::Draw(DrawList& list) { Set().Draw(list, ToWorld(), Lit(Color), OutlineColor); }

}  // namespace kelpo
