#pragma once

#include <memory>

#include "engine/stage/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"

namespace kelpo {

// Gives the graphic of its object one of two looks.
class HighlightGraphicWidget : public Component {
 public:
  Field<bool> IsHighlighted{this, "IsHighlighted", false, &HighlightGraphicWidget::UpdateGraphics};
  Field<class Color> NormalColor{this, "NormalColor", Color::White};
  Field<class Color> HighlightColor{this, "HighlightColor", Color::White};

 protected:
  virtual void UpdateGraphics() {
    if (auto* graphic = Owner().Get<Graphic>()) graphic->Color = IsHighlighted ? HighlightColor : NormalColor;
  }

 private:
  void OnEnable() override { UpdateGraphics(); }
};

class HighlightImageWidget final : public HighlightGraphicWidget {
 public:
  Field<std::shared_ptr<const Sprite>> NormalSprite{this, "NormalSprite"};
  Field<std::shared_ptr<const Sprite>> HighlightSprite{this, "HighlightSprite"};

 private:
  void UpdateGraphics() override {
    HighlightGraphicWidget::UpdateGraphics();
    if (auto* picture = Owner().Get<Picture>())
      picture->Sprite = IsHighlighted ? HighlightSprite : NormalSprite;
  }
};

class HighlightRichTextWidget final : public HighlightGraphicWidget {
 public:
  Field<std::shared_ptr<Font>> NormalFont{this, "NormalFont"};
  Field<std::shared_ptr<Font>> HighlightFont{this, "HighlightFont"};

 private:
  void UpdateGraphics() override {
    HighlightGraphicWidget::UpdateGraphics();
    if (auto* label = Owner().Get<Label>()) label->Font = IsHighlighted ? HighlightFont : NormalFont;
  }
};

}  // namespace kelpo
