#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/picture/Affine.h"
#include "engine/picture/DrawList.h"
#include "engine/picture/Font.h"
#include "foundation/Color.h"
#include "foundation/Enumeration.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

ENUMERATION(Align, "Engine", Start, Middle, End)

// How a text is laid out.
struct TextStyle {
  std::shared_ptr<class Font> Font{};  // none: the default one
  float Size = 24;
  float Outline = 0;  // in multiples of the size
  float LineHeight = 1.2f;
  Align Across = Align::Start;  // start: left
  Align Down = Align::Start;    // start: top
  bool IsWrapped = false;       // lines break between words to fit the area

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A text laid out in an area. A place in it is the number of characters before it.
class Text {
 public:
  Text(std::string_view text, const TextStyle& style, const Rect& area);

  void Draw(DrawList& list, const Affine& place, const Color& color,
            const Color& outline = Color::Black) const;

  // The area that the text takes up, not the one that it was given.
  const Rect& Area() const { return _area; }
  Vector2 Size() const { return _area.Size(); }
  float LineHeight() const { return _style.Size * _style.LineHeight; }

  // For text fields: the lower end of the caret at a place, and the place nearest to a point.
  Vector2 CaretAt(int place) const;
  int PlaceAt(Vector2 point) const;

 private:
  struct Line {
    int First, End;      // characters
    float Left, Bottom;  // the start of the baseline
  };

  void Break(float width);
  void Align(const Rect& area);
  float Width(int first, int end) const { return _ends[end] - _ends[first]; }
  void DrawGlyphs(DrawList& list, const Affine& place, const Tint& tint, float outline) const;

  TextStyle _style;
  std::u32string _text;
  std::vector<float> _ends{0};  // how far the first n characters reach, as if on one line
  std::vector<Line> _lines;
  Rect _area;
};

}  // namespace kelpo
