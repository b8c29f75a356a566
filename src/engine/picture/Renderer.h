#pragma once

#include "engine/picture/Affine.h"
#include "engine/picture/DrawList.h"
#include "engine/stage/Component.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"

namespace kelpo {

// What the game gives to single renderers beside their own colour.
struct RenderProperties {
  Color Light = Color::White;  // the picture is multiplied with it
  Color Dark;                  // what its black becomes

  // For a gauge of clips (SpriteRenderer): four for each clip, how many are full, and their colours.
  float ClipsCount = 0;
  float FilledClipsCount = 0;
  Color MainColor = Color::White;
  Color EmptyClipColor;
};

// Whatever a camera shows. Of two things the one with the higher order covers the other; of equal order,
// what stands lower in the picture covers what stands higher. A group above them counts first.
class Renderer : public Component {
 public:
  Field<int> SortingLayer{this, "SortingLayer"};  // counts before the order
  Field<int> SortingOrder{this, "SortingOrder"};

  RenderProperties Properties;

  virtual Rect Bounds() const = 0;  // in the world

  // Whether a camera showed it in the last frame, or would have if there were a screen.
  bool IsVisible() const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  // Draws itself in the places of the world.
  virtual void Draw(DrawList& list) = 0;

  Affine ToWorld() const;
  Color Lit(const Color& color) const;  // with the light of its properties
  Tint TintOf(const Color& color) const { return {Lit(color), Properties.Dark}; }

 private:
  friend class Painter;

  long _seenInFrame = -2;
  bool _hasFailed = false;  // it isn't drawn again before it was switched off and on
};

}  // namespace kelpo
