#include "screens/results/Confetti.h"

#include <cmath>

#include "engine/picture/DrawList.h"
#include "engine/picture/Sprite.h"
#include "engine/stage/Clock.h"

namespace kelpo {

void Confetti::OnEnable() { _start = Time().Time; }

// The position of a scrap only depends on its number and the time.
void Confetti::Draw(DrawList& list, const Affine& place, const class Color& color) {
  static const class Color papers[] = {{1, 0.79f, 0.24f},
                                       {1, 0.42f, 0.37f},
                                       {0.31f, 0.76f, 0.63f},
                                       {0.31f, 0.62f, 0.88f},
                                       {0.95f, 0.55f, 0.85f}};
  const Rect area = Area();
  const auto time = static_cast<float>(Time().Time - _start);
  for (int i = 0; i < Count; ++i) {
    const auto number = static_cast<float>(i);
    const auto spread = [number](float step) { return std::fmod(number * step, 1.0f); };  // evenly, 0 to 1
    const float fallen = time * (0.14f + 0.12f * spread(0.755f)) - spread(0.57f);  // in heights of the area
    if (fallen < 0) continue;
    const float turn = time * (1.5f + 2 * spread(0.43f)) + number;
    const Vector2 at{area.x + area.width * spread(0.618f) + 24 * std::sin(turn),
                     area.YMax() - area.height * std::fmod(fallen, 1.0f)};
    const Vector2 along{std::cos(turn), std::sin(turn)};
    const Affine scrap{along, Vector2::Perpendicular(along) * std::cos(turn * 2.3f), at};
    const class Color& paper = papers[i % std::size(papers)];
    DrawSprite(list, Plain(), place * scrap, {-11, -7, 22, 14}, color.RGBMultiplied(paper));
  }
}

}  // namespace kelpo
