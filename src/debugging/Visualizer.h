#pragma once

#include <map>
#include <string>

#include "engine/stage/Component.h"
#include "foundation/Color.h"
#include "foundation/DebugDrawer.h"

namespace kelpo {

class Camera;
class DrawList;

// Debug texts in the world. Only those near the player are shown, as more would cover each other.
class TextVisualizer {
 public:
  static constexpr float MaxVisibleDistance = 10;  // squared

  Vector2 PlayerPosition;

  void Clean() { _texts.clear(); }
  // Replaces the previous text with this id.
  void ProcessDebugText(std::int64_t id, Vector2 position, const std::string& text, const Color& color);
  void Draw(DrawList& list, const Camera& camera) const;

 private:
  struct Label {
    Vector2 Position;
    std::string Text;
    class Color Color;
  };
  std::map<std::int64_t, Label> _texts;
};

// Draws what the developers' tools show, over the picture of the main camera.
class Visualizer final : public Component, public IDebugDrawer {
 public:
  Field<float> Alpha{this, "Alpha", 1};

  void DrawPoly(const Color& color, const Polygon& polygon) override;
  void DrawPolyWithText(const Color& color, const Polygon& polygon, std::int64_t id, const std::string& text,
                        Vector2 position) override;
  void DrawPhysicsPolyWithText(const Color& color, const Polygon& polygon, std::int64_t id,
                               const std::string& text, Vector2 position) override {
    DrawPolyWithText(color, polygon, id, text, position);
  }

 private:
  void OnWake() override;
  void OnDrawn() override;
  void ShowGrid();

  TextVisualizer _textVisualizer;
};

}  // namespace kelpo
