#include "presentation/arena/ArenaLight.h"

#include <algorithm>
#include <map>

#include "definitions/LevelDef.h"

namespace kelpo {
namespace {

constexpr Color Lamplight{0.5f, 0.4f, 0.1f};
constexpr float Reach = 3.3f;  // of a lamp

// The evening light of a location: the later the hour, the bluer.
Color EveningOf(int location) {
  static const std::map<int, Color> Evenings{
      {2, {0.88f, 0.92f, 1}}, {3, {0.86f, 0.78f, 0.96f}}, {7, {1, 0.95f, 0.9f}}};
  const auto found = Evenings.find(location);
  return found != Evenings.end() ? found->second : Color(0.84f, 0.82f, 0.95f);
}

}  // namespace

ArenaLight::ArenaLight(const LevelDef& level) : _evening(EveningOf(level.Id)) {
  for (const LevelDef::ObjectOnLevel& it : level.Objects) {
    if (it.Type == ObjectType::Decor && it.DefName == "Lamp") _lamps.push_back(it.Position);
  }
}

Color ArenaLight::operator()(Vector2 at) const {
  float lamps = 0;
  for (const Vector2 lamp : _lamps) {
    const float part = std::max(0.0f, 1 - (at - lamp).SqrMagnitude() / (Reach * Reach));
    lamps += part * part;
  }
  return {_evening.r + lamps * Lamplight.r, _evening.g + lamps * Lamplight.g,
          _evening.b + lamps * Lamplight.b};
}

}  // namespace kelpo
