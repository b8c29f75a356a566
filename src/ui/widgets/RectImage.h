#pragma once

#include "engine/stage/SceneObject.h"
#include "engine/widgets/Picture.h"

namespace kelpo {

// Shows a sprite and adapts the rectangle to it: it gets the sprite's pivot and, with AutoSize, its size.
class RectImage final : public Component {
 public:
  Field<std::shared_ptr<const struct Sprite>> Sprite{this, "Sprite", nullptr, &RectImage::Follow};
  Field<bool> AutoSize{this, "AutoSize"};
  Field<float> AutoSizeMultiplier{this, "AutoSizeMultiplier", 1};

 private:
  void OnEnable() override { Follow(); }
  void Follow() {
    Owner().GetOrAdd<Picture>().Sprite = Sprite;
    RectTransform& rect = Owner().GetOrAdd<RectTransform>();
    rect.Pivot = Sprite() == nullptr ? Vector2{0.5f, 0.5f}
                                     : Sprite->Pivot / Vector2(float(Sprite->Width), float(Sprite->Height));
    if (AutoSize && Sprite() != nullptr) {
      rect.AnchorMax = rect.AnchorMin;
      rect.SizeDelta = Sprite->Size() * AutoSizeMultiplier;
    }
  }
};

}  // namespace kelpo
