#include "debugging/Visualizer.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Text.h"
#include "engine/stage/Stage.h"
#include "foundation/Polygon.h"

namespace kelpo {
namespace {

constexpr float TextHeight = 0.24f;  // in world units
constexpr int GridSize = 20;
constexpr int BelowScreens = -1;

}  // namespace

void TextVisualizer::ProcessDebugText(std::int64_t id, Vector2 position, const std::string& text,
                                      const Color& color) {
  if ((position - PlayerPosition).SqrMagnitude() < MaxVisibleDistance) _texts[id] = {position, text, color};
}

void TextVisualizer::Draw(DrawList& list, const Camera& camera) const {
  const float height = TextHeight * (camera.ToScreen({0, 1}) - camera.ToScreen({0, 0})).y;
  const TextStyle style{.Size = height, .Outline = 0.1f, .Across = Align::Middle, .Down = Align::Middle};
  for (const auto& [id, label] : _texts) {
    const Affine place{.Origin = camera.ToScreen(label.Position)};
    Text(label.Text, style, {}).Draw(list, place, label.Color, Color::White);
  }
}

void Visualizer::OnWake() {
  auto& painter = Owner().Stage().The<Painter>();
  painter.AddScreen(
      [&painter, self = Handle<Visualizer>(this)](DrawList& list) {
        const Camera* camera = painter.MainCamera();
        if (self && camera != nullptr) self->_textVisualizer.Draw(list, *camera);
      },
      BelowScreens);
}

void Visualizer::OnDrawn() {
  _textVisualizer.Clean();
  _textVisualizer.PlayerPosition = CurrentPlayerPosition;
  if (DebugDrawables != nullptr) {
    for (IDebugDrawable* drawable : *DebugDrawables) {
      try {
        drawable->Draw(*this);
      } catch (const std::exception&) {  // something is missing now; the next frame tries again
      }
    }
  }
  if (DrawGrid) ShowGrid();
}

void Visualizer::ShowGrid() {
  for (int i = -GridSize; i < GridSize; ++i) {
    const auto at = static_cast<float>(i);
    DrawLine(*this, Color::Red, {-GridSize, at}, {GridSize, at});
    DrawLine(*this, Color::Red, {at, -GridSize}, {at, GridSize});
  }
}

void Visualizer::DrawPoly(const Color& color, const Polygon& polygon) {
  const std::vector<Vector2>& points = polygon.Points;
  auto& painter = Owner().Stage().The<Painter>();
  for (std::size_t i = 0; i + 1 < points.size(); ++i)
    painter.DrawLine(points[i], points[i + 1], color.WithAlpha(Alpha));
  if (points.size() > 2) painter.DrawLine(points.back(), points.front(), color.WithAlpha(Alpha));
}

void Visualizer::DrawPolyWithText(const Color& color, const Polygon& polygon, std::int64_t id,
                                  const std::string& text, Vector2 position) {
  DrawPoly(color, polygon);
  _textVisualizer.ProcessDebugText(id, position, text, color);
}

}  // namespace kelpo
