#include "engine/picture/Text.h"

#include <algorithm>
#include <cmath>

#include "foundation/Utf8.h"

namespace kelpo {

namespace {

// The share of the free space that goes before the text.
float Part(Align align) { return static_cast<float>(align) / 2; }

}  // namespace

Text::Text(std::string_view text, const TextStyle& style, const Rect& area)
    : _style(style), _text(ToCharacters(text)) {
  if (_style.Font == nullptr) _style.Font = Font::Default();
  std::ranges::replace(_text, U'\t', U' ');  // no font knows how to draw it
  _ends.reserve(_text.size() + 1);
  for (const char32_t character : _text) {
    const float advance = character == U'\n' ? 0 : _style.Font->Advance(character);
    _ends.push_back(_ends.back() + advance * _style.Size);
  }
  Break(_style.IsWrapped ? area.width : HUGE_VALF);
  Align(area);
}

void Text::Break(float width) {
  const int length = static_cast<int>(_text.size());
  int first = 0;
  int afterSpace = 0;  // where the line can be wrapped; 0: it has no space yet
  for (int i = 0; i < length; ++i) {
    if (_text[i] == U'\n') {
      _lines.push_back({first, i, 0, 0});
      first = i + 1;
      afterSpace = 0;
    } else if (_text[i] == U' ') {
      afterSpace = i + 1;
    } else if (Width(first, i + 1) > width && i > first) {
      const int next = afterSpace > 0 ? afterSpace : i;
      _lines.push_back({first, next, 0, 0});
      first = next;
      afterSpace = 0;
    }
  }
  _lines.push_back({first, length, 0, 0});
}

void Text::Align(const Rect& area) {
  const Font& font = *_style.Font;
  _area.height = static_cast<float>(_lines.size()) * LineHeight();
  _area.y = area.y + (area.height - _area.height) * (1 - Part(_style.Down));
  // Letters are centred vertically in their line.
  float bottom = _area.YMax() - (LineHeight() + (font.Ascent() - font.Descent()) * _style.Size) / 2;
  for (Line& line : _lines) {
    int end = line.End;
    while (end > line.First && _text[end - 1] == U' ' && &line != &_lines.back()) --end;
    const float width = Width(line.First, end);
    line.Left = area.x + (area.width - width) * Part(_style.Across);
    line.Bottom = bottom;
    bottom -= LineHeight();
    if (width >= _area.width) _area.x = line.Left, _area.width = width;
  }
}

void Text::Draw(DrawList& list, const Affine& place, const Color& color, const Color& outline) const {
  if (_style.Outline > 0) {
    DrawGlyphs(list, place, Color{outline.r, outline.g, outline.b, outline.a * color.a}, _style.Outline);
  }
  DrawGlyphs(list, place, color, 0);
}

void Text::DrawGlyphs(DrawList& list, const Affine& place, const Tint& tint, float outline) const {
  const Vector2 along = place.X * _style.Size;
  const Vector2 up = place.Y * _style.Size;
  const float pixels = _style.Size * place.ScaleY() * list.PixelsPerUnit();
  // On a screen, the baseline of upright text is rounded to whole pixels, which keeps small letters sharp.
  const bool isSharp = list.PixelsPerUnit() == 1 && along.y == 0;
  for (const Line& line : _lines) {
    for (int i = line.First; i < line.End; ++i) {
      const GlyphPicture& glyph = _style.Font->Picture(_text[i], pixels, outline);
      if (glyph.Page == nullptr) continue;
      Vector2 pen = place({line.Left + Width(line.First, i), line.Bottom});
      if (isSharp) pen.y = std::round(pen.y);
      const auto vertex = [&](float x, float y, float u, float v) {
        const Vector2 at = pen + along * x + up * y;
        return Vertex{at.x, at.y, u, v, tint};
      };
      list.AddQuad(*glyph.Page, {vertex(glyph.Left, glyph.Bottom, glyph.U0, glyph.V1),
                                 vertex(glyph.Right, glyph.Bottom, glyph.U1, glyph.V1),
                                 vertex(glyph.Right, glyph.Top, glyph.U1, glyph.V0),
                                 vertex(glyph.Left, glyph.Top, glyph.U0, glyph.V0)});
    }
  }
}

Vector2 Text::CaretAt(int place) const {
  const int character = std::clamp(place, 0, static_cast<int>(_text.size()));
  const auto isBelow = [character](const Line& line) { return line.First > character; };
  const Line& line = *std::prev(std::find_if(_lines.begin() + 1, _lines.end(), isBelow));
  return {line.Left + Width(line.First, character), line.Bottom - _style.Font->Descent() * _style.Size};
}

int Text::PlaceAt(Vector2 point) const {
  const auto reaches = [&](const Line& line) {
    return point.y >= line.Bottom - _style.Font->Descent() * _style.Size;
  };
  const auto found = std::find_if(_lines.begin(), _lines.end() - 1, reaches);
  int place = found->First;
  while (place < found->End &&
         point.x > found->Left + (Width(found->First, place) + Width(found->First, place + 1)) / 2) {
    ++place;
  }
  return place;
}

}  // namespace kelpo
