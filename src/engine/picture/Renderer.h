#pragma once

#include "engine/picture/Affine.h"
#include "engine/picture/DrawList.h"
#include "engine/stage/Component.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"

namespace kelpo {

// Set by the game for single renderers, in addition to their own colour.
struct RenderProperties {
  Color Light = Color::White;  // the picture is multiplied with it
  Color Dark;                  // the picture's black becomes this colour

  // For SpriteMode::ClipGauge: 4 times the number of clips, how many are full, and their colours.
  float ClipsCount = 0;
  float FilledClipsCount = 0;
  Color MainColor = Color::White;
  Color EmptyClipColor;
};

// Base of everything that a camera shows. The higher order is drawn in front; if equal, what is lower in the
// picture. Members of a SortingGroup are only sorted among themselves; the group has an order of its own.
class Renderer : public Component {
 public:
  Field<int> SortingLayer{this, "SortingLayer"};  // counts before the order
  Field<int> SortingOrder{this, "SortingOrder"};

  RenderProperties Properties;

  virtual Rect Bounds() const = 0;  // in the world

  // True if a camera showed it in the last frame, or would have if there were a screen.
  bool IsVisible() const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  // Adds its triangles to the list, in world coordinates.
  virtual void Draw(DrawList& list) = 0;

  Affine ToWorld() const;
  Color Lit(const Color& color) const;  // multiplied with Properties.Light
  Tint TintOf(const Color& color) const { return {Lit(color), Properties.Dark}; }

 private:
  friend class Painter;

  long _seenInFrame = -2;
  bool _hasFailed = false;  // it threw an exception, and isn't drawn again until it is re-enabled
};

}  // namespace kelpo
