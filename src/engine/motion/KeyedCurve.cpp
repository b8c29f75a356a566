#include "engine/motion/KeyedCurve.h"

#include <algorithm>

namespace kelpo {

namespace {

constexpr auto isBefore = [](float time, const KeyedCurve::Key& key) { return time < key.Time; };

}  // namespace

void KeyedCurve::Add(const Key& key) {
  _keys.insert(std::upper_bound(_keys.begin(), _keys.end(), key.Time, isBefore), key);
}

float KeyedCurve::At(float time) const {
  if (_keys.empty()) return 0;
  const auto next = std::upper_bound(_keys.begin(), _keys.end(), time, isBefore);
  if (next == _keys.begin()) return next->Value;
  const Key& from = *std::prev(next);
  if (next == _keys.end()) return from.Value;

  const float length = next->Time - from.Time;
  const float t = (time - from.Time) / length;
  const float rest = 1 - t;
  return rest * rest * ((1 + 2 * t) * from.Value + t * length * from.Out) +
         t * t * ((3 - 2 * t) * next->Value - rest * length * next->In);
}

}  // namespace kelpo
