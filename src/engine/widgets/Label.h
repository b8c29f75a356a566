#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/layout/LayoutGroup.h"
#include "engine/picture/Text.h"
#include "engine/widgets/Graphic.h"

namespace kelpo {

// Shows a text on a canvas.
class Label final : public Graphic, public IMeasured {
 public:
  Field<std::string> Text{this, "Text", {}, &Label::ClearLayout};
  Field<std::shared_ptr<class Font>> Font{this, "Font", nullptr, &Label::ClearLayout};
  Field<float> FontSize{this, "FontSize", 36, &Label::ClearLayout};
  // To fit into the rectangle, the text shrinks down to this size; 0: it doesn't shrink.
  Field<float> MinFontSize{this, "MinFontSize", 0, &Label::ClearLayout};
  Field<float> Outline{this, "Outline", 0, &Label::ClearLayout};  // in multiples of the font size
  Field<class Color> OutlineColor{this, "OutlineColor", Color::Black};
  Field<Align> Across{this, "Across", Align::Start, &Label::ClearLayout};
  Field<Align> Down{this, "Down", Align::Start, &Label::ClearLayout};
  Field<bool> IsWrapped{this, "IsWrapped", false, &Label::ClearLayout};

  // The text laid out for the current rectangle.
  const class Text& Typeset() const;

  Vector2 PreferredSize() const override { return Typeset(), _preferred; }
  void Draw(DrawList& list, const Affine& place, const class Color& color) override;

 private:
  void ClearLayout() { _typeset.reset(); }

  mutable std::optional<class Text> _typeset;
  mutable Rect _area;
  mutable Vector2 _preferred;  // the size before the text shrinks
};

}  // namespace kelpo
