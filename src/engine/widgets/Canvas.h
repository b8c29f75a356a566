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

// The root of a tree of widgets. They are laid out for a canvas of a fixed size (Reference), which is scaled
// to fit into the real screen. Where the screen is wider or higher, the canvas is extended to fill it. Its
// origin is in the middle.
class Canvas final : public Component {
 public:
  Field<Vector2> Reference{this, "Reference", {1920, 1080}, &Canvas::Change};
  Field<int> Order{this, "Order"};  // a canvas with a higher order covers the others

  Vector2 FromScreen(Vector2 pixel) const;  // from the lower left corner of the screen
  Vector2 ToScreen(Vector2 point) const;

  // The uppermost graphic that catches a pointer there; null when there is none.
  Graphic* Find(Vector2 point) const;

 private:
  friend class Canvases;

  // What a graphic inherits from the objects above it.
  struct Inherited {
    float Alpha = 1;
    bool IsInteractable = true;
    std::optional<Rect> Clip{};  // in the canvas's space
  };

  void OnEnable() override;
  void Change();
  void Fit(Vector2 screen);
  void Draw(DrawList& list) const;

  template <typename Visit>
  void Walk(const SceneObject& object, Inherited inherited, Visit& visit) const;

  float _scale = 1;  // pixels per unit
  Vector2 _screen;
};

// All canvases of a stage.
class Canvases {
 public:
  explicit Canvases(Stage& stage);

  struct Found {
    class Graphic* Graphic = nullptr;
    class Canvas* Canvas = nullptr;
  };
  // The uppermost graphic at a point of the screen, with its canvas; both are null when there is none.
  Found Find(Vector2 pixel) const;

 private:
  friend class Canvas;

  void Fit();

  Stage& _stage;
  std::vector<Handle<Canvas>> _canvases;  // the lowest first
};

}  // namespace kelpo
