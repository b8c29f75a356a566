#include "engine/picture/SpriteRenderer.h"

#include <algorithm>
#include <cmath>

namespace kelpo {

// When the sprite is drawn at another size, its pivot keeps its relative position.
Rect SpriteRenderer::Area() const {
  const Rect own = Shown()->Area();
  const bool hasOwnSize = Mode == SpriteMode::ClipGauge && Sprite() != nullptr;
  if (Mode == SpriteMode::Simple || hasOwnSize) return own;
  const Vector2 size = Size;
  return {own.x / own.width * size.x, own.y / own.height * size.y, size.x, size.y};
}

// Without a sprite, all modes but Simple show a plain rectangle.
const class Sprite* SpriteRenderer::Shown() const {
  static const std::shared_ptr<const class Sprite> plain = kelpo::Sprite::Whole(Texture::White());
  if (Sprite() != nullptr) return Sprite().get();
  return Mode == SpriteMode::Simple ? nullptr : plain.get();
}

Rect SpriteRenderer::Bounds() const { return Shown() == nullptr ? Rect{} : ToWorld().BoundsOf(Area()); }

void SpriteRenderer::Draw(DrawList& list) {
  if (Shown() == nullptr) return;
  const class Sprite& sprite = *Shown();
  const Affine place = ToWorld();
  const Tint tint = TintOf(Color);
  switch (Mode) {
    case SpriteMode::Simple:
      return DrawSimple(list, place, tint);
    case SpriteMode::Tiled:
      return DrawTiled(list, sprite, place, Area(), tint);
    case SpriteMode::Sliced:
      return DrawSliced(list, sprite, place, Area(), tint, 1 / sprite.PixelsPerUnit);
    case SpriteMode::ClipGauge:
      return DrawClips(list, place);
  }
}

// A large sprite is drawn in squares, as light is computed for each vertex.
void SpriteRenderer::DrawSimple(DrawList& list, const Affine& place, const Tint& tint) const {
  constexpr float Large = 8;        // units; smaller sprites are drawn as a whole
  constexpr float MaxSquares = 64;  // in each direction
  const Rect area = Area(), whole = place.BoundsOf(area);
  const bool isLarge = std::max(whole.width, whole.height) > Large;
  const float columns = isLarge ? std::min(std::ceil(whole.width), MaxSquares) : 1;
  const float rows = isLarge ? std::min(std::ceil(whole.height), MaxSquares) : 1;
  const Vector2 cell = area.Size() / Vector2{columns, rows};
  for (float y = 0; y < rows; ++y) {
    for (float x = 0; x < columns; ++x) {
      const Rect square{area.x + x * cell.x, area.y + y * cell.y, cell.x, cell.y};
      DrawSprite(list, *Sprite(), place, square, tint, {x / columns, y / rows, 1 / columns, 1 / rows});
    }
  }
}

// One cell for each clip, with a gap between them; the last one in use may be partly full.
void SpriteRenderer::DrawClips(DrawList& list, const Affine& place) const {
  constexpr float Gap = 0.06f;  // of a cell, on each side
  const Rect area = Area();
  const auto count = std::max(1.0f, std::floor(Properties.ClipsCount / 4));
  const Tint full = TintOf(Color().RGBMultiplied(Properties.MainColor).WithAlpha(Properties.MainColor.a));
  const Tint empty = TintOf(Properties.EmptyClipColor);
  const auto draw = [&](float from, float to, const Tint& tint) {
    if (to <= from) return;
    const Rect part{from / count, 0, (to - from) / count, 1};
    DrawSprite(list, *Shown(), place,
               {area.x + part.x * area.width, area.y, part.width * area.width, area.height}, tint, part);
  };
  for (float clip = 0; clip < count; ++clip) {
    const float end = clip + 1 - Gap;
    const float filled = std::clamp(Properties.FilledClipsCount, clip + Gap, end);
    draw(clip + Gap, filled, full);
    draw(filled, end, empty);
  }
}

}  // namespace kelpo
