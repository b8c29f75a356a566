#include "engine/skeleton/SkeletonClip.h"

#include <algorithm>

namespace kelpo {

float SkeletonClip::Sample(const Curve& curve, float time) const {
  const Key* first = Keys.data() + curve.First;
  const Key* end = Keys.data() + curve.End;
  const Key* next =
      std::upper_bound(first, end, time, [](float at, const Key& key) { return at < key.Time; });
  if (next == first) return first->Value;

  const Key& last = next[-1];
  if (next == end || last.ToNext == Interpolation::Step) return last.Value;
  float part = (time - last.Time) / (next->Time - last.Time);
  if (last.ToNext == Interpolation::Smooth) part = part * part * (3 - 2 * part);
  return last.Value + (next->Value - last.Value) * part;
}

}  // namespace kelpo
