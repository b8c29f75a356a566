#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/picture/Renderer.h"
#include "engine/picture/Text.h"

namespace kelpo {

// A text in the world. Across and Down say which point of the text is at the object's position.
class TextRenderer final : public Renderer {
 public:
  Field<std::string> Text{this, "Text", "", &TextRenderer::Change};
  Field<float> Size{this, "Size", 1, &TextRenderer::Change};
  Field<std::shared_ptr<class Font>> Font{this, "Font", nullptr, &TextRenderer::Change};
  Field<Align> Across{this, "Across", Align::Middle, &TextRenderer::Change};
  Field<Align> Down{this, "Down", Align::Middle, &TextRenderer::Change};
  Field<class Color> Color{this, "Color", Color::White};
  Field<float> Outline{this, "Outline", 0, &TextRenderer::Change};  // in multiples of the size
  Field<class Color> OutlineColor{this, "OutlineColor", Color::Black};

  Rect Bounds() const override;

 private:
  void Draw(DrawList& list) override;
  void Change() { _text.reset(); }
  const class Text& Typeset() const;

  mutable std::optional<class Text> _text;
};

}  // namespace kelpo
