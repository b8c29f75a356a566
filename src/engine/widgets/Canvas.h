#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/picture/Affine.h"
#include "engine/stage/Component.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

class DrawList;
class Graphic;
class Stage;

// The top of a screen full of widgets. They are laid out for a canvas of a fixed size, which is
// scaled until the real screen has room for it; what the screen has more belongs to it too. Its
// middle is the zero point of its space.
class Canvas final : public Component {
 public:
  Field<Vector2> Reference{this, "Reference", {1920, 1080}, &Canvas::Change};
  Field<int> Order{this, "Order"};  // the higher one covers the lower one

  Vector2 FromScreen(Vector2 pixel) const;  // from the lower left corner of the screen
  Vector2 ToScreen(Vector2 point) const;

  // The uppermost graphic that catches a pointer there; null when there is none.
  Graphic* Find(Vector2 point) const;

 private:
  friend class Canvases;

  // How a graphic is seen, because of what stands above it.
  struct Sight {
    float Alpha = 1;
    bool IsInteractable = true;
    std::optional<Rect> Clip{};  // in the canvas's space
  };

  void OnEnable() override;
  void Change();
  void Fit(Vector2 screen);
  void Draw(DrawList& list) const;

  template <typename Visit>
  void Walk(const SceneObject& object, Sight sight, Visit& visit) const;

  float _scale = 1;  // pixels for a unit
  Vector2 _screen;
};

// All canvases of a stage.
class Canvases {
 public:
  explicit Canvases(Stage& stage);

  // The uppermost graphic at a point of the screen, with its canvas; null when there is none.
  Graphic* Find(Vector2 pixel, Canvas*& canvas) const;

 private:
  friend class Canvas;

  void Fit();

  Stage& _stage;
  std::vector<Handle<Canvas>> _canvases;  // the lowest first
};

}  // namespace kelpo
