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
  Field<std::string> Text{this, "Text", {}, &Label::Forget};
  Field<std::shared_ptr<class Font>> Font{this, "Font", nullptr, &Label::Forget};
  Field<float> FontSize{this, "FontSize", 36, &Label::Forget};
  Field<float> Outline{this, "Outline", 0, &Label::Forget};  // in parts of the size
  Field<class Color> OutlineColor{this, "OutlineColor", Color::Black};
  Field<Align> Across{this, "Across", Align::Start, &Label::Forget};
  Field<Align> Down{this, "Down", Align::Start, &Label::Forget};
  Field<bool> IsWrapped{this, "IsWrapped", false, &Label::Forget};

  // The text as it stands in the rectangle now.
  const class Text& Set() const;

  Vector2 PreferredSize() const override { return Set().Area().Size(); }
  void Draw(DrawList& list, const Affine& place, const class Color& color) override;

 private:
  void Forget() { _set.reset(); }

  mutable std::optional<class Text> _set;
  mutable Rect _area;
};

}  // namespace kelpo
