#include "engine/picture/Sprite.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace kelpo {

std::shared_ptr<Sprite> Sprite::Whole(std::shared_ptr<const class Texture> texture, float pixelsPerUnit) {
  Sprite sprite{.Width = texture->Width(), .Height = texture->Height(), .PixelsPerUnit = pixelsPerUnit};
  sprite.Pivot = {static_cast<float>(sprite.Width) / 2, static_cast<float>(sprite.Height) / 2};
  sprite.Texture = std::move(texture);
  return std::make_shared<Sprite>(std::move(sprite));
}

Vector2 Sprite::Size() const {
  return {static_cast<float>(Width) / PixelsPerUnit, static_cast<float>(Height) / PixelsPerUnit};
}

Rect Sprite::Area() const {
  const Vector2 size = Size();
  return {-Pivot.x / PixelsPerUnit, -Pivot.y / PixelsPerUnit, size.x, size.y};
}

Rect Sprite::PartCovering(Vector2 size) const {
  const Vector2 part = size / Size();
  const Vector2 whole = part / std::max(part.x, part.y);
  return Rect::FromCenterSize({0.5f, 0.5f}, whole);
}

void DrawSprite(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area, const Tint& tint,
                const Rect& part) {
  const auto across = static_cast<float>(sprite.Texture->Width());
  const auto down = static_cast<float>(sprite.Texture->Height());
  const auto width = static_cast<float>(sprite.Width);
  const auto height = static_cast<float>(sprite.Height);
  const float left = (static_cast<float>(sprite.X) + part.x * width) / across;
  const float bottom = (static_cast<float>(sprite.Y) + (1 - part.y) * height) / down;
  const float right = left + part.width * width / across;
  const float top = bottom - part.height * height / down;

  const Vector2 corner = place({area.x, area.y});
  const Vector2 x = place.X * area.width;
  const Vector2 y = place.Y * area.height;
  const auto vertex = [&tint](Vector2 at, float u, float v) { return Vertex{at.x, at.y, u, v, tint}; };
  list.AddQuad(*sprite.Texture, {vertex(corner, left, bottom), vertex(corner + x, right, bottom),
                                 vertex(corner + x + y, right, top), vertex(corner + y, left, top)});
}

void DrawTiled(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area,
               const Tint& tint) {
  constexpr float MostTiles = 256;  // in each direction; larger areas get larger tiles
  const Vector2 size = sprite.Size();
  const float width = std::max(size.x, area.width / MostTiles);
  const float height = std::max(size.y, area.height / MostTiles);
  for (float y = 0; y < area.height; y += height) {
    const float up = std::min(height, area.height - y);
    for (float x = 0; x < area.width; x += width) {
      const float along = std::min(width, area.width - x);
      DrawSprite(list, sprite, place, {area.x + x, area.y + y, along, up}, tint,
                 {0, 0, along / width, up / height});
    }
  }
}

void DrawSliced(DrawList& list, const Sprite& sprite, const Affine& place, const Rect& area, const Tint& tint,
                float unitsPerPixel) {
  // The places of the cuts on one axis: in the area, and as fractions of the sprite.
  struct Cuts {
    std::array<float, 4> At, Part;
  };
  const auto cut = [unitsPerPixel](float size, int pixels, int low, int high) {
    const float wanted = static_cast<float>(low + high) * unitsPerPixel;
    const float scale = wanted > size ? unitsPerPixel * size / wanted : unitsPerPixel;
    const auto all = static_cast<float>(pixels);
    return Cuts{{0, static_cast<float>(low) * scale, size - static_cast<float>(high) * scale, size},
                {0, static_cast<float>(low) / all, 1 - static_cast<float>(high) / all, 1}};
  };
  const Cuts x = cut(area.width, sprite.Width, sprite.Left, sprite.Right);
  const Cuts y = cut(area.height, sprite.Height, sprite.Bottom, sprite.Top);
  for (std::size_t row = 0; row < 3; ++row) {
    for (std::size_t column = 0; column < 3; ++column) {
      const Rect cell{area.x + x.At[column], area.y + y.At[row], x.At[column + 1] - x.At[column],
                      y.At[row + 1] - y.At[row]};
      if (cell.width <= 0 || cell.height <= 0) continue;
      DrawSprite(
          list, sprite, place, cell, tint,
          {x.Part[column], y.Part[row], x.Part[column + 1] - x.Part[column], y.Part[row + 1] - y.Part[row]});
    }
  }
}

}  // namespace kelpo
