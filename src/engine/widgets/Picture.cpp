#include "engine/widgets/Picture.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/binding/Bindings.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

namespace {

// Returns where the hand of a square clock meets its edge. The corners are (-1, -1) and (1, 1).
Vector2 HandAt(float turn) {
  const float angle = turn * 2 * std::numbers::pi_v<float>;
  const Vector2 hand{std::sin(angle), std::cos(angle)};
  return hand / std::max(std::abs(hand.x), std::abs(hand.y));
}

}  // namespace

void Picture::ClampFill() { FillAmount.Store(FillAmount > 0 ? std::min(FillAmount(), 1.0f) : 0); }

Rect Picture::Shape() const {
  const Rect area = Area();
  if (!KeepsShape || !Sprite) return area;
  const auto width = static_cast<float>(Sprite->Width), height = static_cast<float>(Sprite->Height);
  const float scale = std::min(area.width / width, area.height / height);
  return Rect::FromCenterSize(area.Center(), {width * scale, height * scale});
}

bool Picture::IsBound() const {
  const auto* bindings = Owner().Get<Bindings>();
  return bindings != nullptr && bindings->Has(*this, "Sprite");
}

void Picture::Draw(DrawList& list, const Affine& place, const class Color& color) {
  if (!Sprite && IsBound()) return;
  const class Sprite& sprite = Sprite ? *Sprite() : Plain();
  if (Mode == PictureMode::Sliced) return DrawSliced(list, sprite, place, Area(), color, 1);
  if (Mode == PictureMode::Tiled) {  // on a canvas, a pixel of the sprite is one unit
    const float pixels = sprite.PixelsPerUnit;
    const Rect area = Area();
    return DrawTiled(list, sprite, {place.X * pixels, place.Y * pixels, place.Origin},
                     {area.x / pixels, area.y / pixels, area.width / pixels, area.height / pixels}, color);
  }

  if (Covers) return DrawSprite(list, sprite, place, Area(), color, sprite.PartCovering(Area().Size()));

  const Rect area = Shape();
  const float fill = FillAmount;
  if (fill <= 0) return;
  if (FillFrom == FillFrom::Clock && fill < 1) return DrawClock(list, sprite, place, area, color);

  Rect part{0, 0, 1, 1};
  if (FillFrom == FillFrom::Left || FillFrom == FillFrom::Right) part.width = fill;
  if (FillFrom == FillFrom::Bottom || FillFrom == FillFrom::Top) part.height = fill;
  if (FillFrom == FillFrom::Right) part.x = 1 - fill;
  if (FillFrom == FillFrom::Top) part.y = 1 - fill;
  const Vector2 corner = area.Min() + area.Size() * part.Min(), size = area.Size() * part.Size();
  DrawSprite(list, sprite, place, {corner.x, corner.y, size.x, size.y}, color, part);
}

// A triangle fan around the middle, clockwise from the top to the fill amount.
void Picture::DrawClock(DrawList& list, const class Sprite& sprite, const Affine& place, const Rect& area,
                        const Tint& tint) const {
  const class Texture& texture = *sprite.Texture;
  const auto vertex = [&](Vector2 hand) {
    const Vector2 part = (hand + Vector2::One) / 2;
    const Vector2 at = place(area.Min() + area.Size() * part);
    const float u = static_cast<float>(sprite.X) + part.x * static_cast<float>(sprite.Width);
    const float v = static_cast<float>(sprite.Y) + (1 - part.y) * static_cast<float>(sprite.Height);
    return Vertex{at.x, at.y, u / static_cast<float>(texture.Width()),
                  v / static_cast<float>(texture.Height()), tint};
  };
  std::vector<Vertex> vertices{vertex({0, 0}), vertex({0, 1})};
  std::vector<std::uint16_t> indices;
  for (const float turn : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
    vertices.push_back(vertex(HandAt(std::min(turn, FillAmount()))));
    const auto last = static_cast<std::uint16_t>(vertices.size() - 1);
    indices.insert(indices.end(), {0, static_cast<std::uint16_t>(last - 1), last});
    if (turn >= FillAmount) break;
  }
  list.Add(texture, vertices, indices);
}

}  // namespace kelpo
