#include "foundation/AaSegmentHelper.h"

#include <utility>

namespace kelpo {
namespace {

// An axis-aligned segment: its fixed coordinate (Across), and the range of the other one (Min to Max).
struct Run {
  bool IsVertical;
  float Across, Min, Max;

  explicit Run(const Line2& segment)
      : IsVertical(segment.IsVertical()),
        Across(IsVertical ? segment.From.x : segment.From.y),
        Min(IsVertical ? segment.MinY() : segment.MinX()),
        Max(IsVertical ? segment.MaxY() : segment.MaxX()) {}

  Line2 Piece(float from, float to) const {
    return IsVertical ? Line2{{Across, from}, {Across, to}} : Line2{{from, Across}, {to, Across}};
  }
};

// The extent of a rectangle across a segment and along it.
struct Frame {
  float AcrossMin, AcrossMax, Min, Max;

  Frame(const Rect& rect, bool isVertical)
      : AcrossMin(rect.XMin()), AcrossMax(rect.XMax()), Min(rect.YMin()), Max(rect.YMax()) {
    if (!isVertical) std::swap(AcrossMin, Min), std::swap(AcrossMax, Max);
  }

  bool Touches(const Run& run) const {
    return run.Across >= AcrossMin && run.Across <= AcrossMax && run.Max >= Min && run.Min <= Max;
  }
};

}  // namespace

std::vector<Line2> AaSegmentHelper::CutInsideRectangle(std::span<const Line2> segments, const Rect& rect) {
  std::vector<Line2> result;
  for (const Line2& segment : segments) {
    const Run run(segment);
    const Frame frame(rect, run.IsVertical);
    if (!frame.Touches(run)) continue;
    result.push_back(run.Piece(Mathf::Max(run.Min, frame.Min), Mathf::Min(run.Max, frame.Max)));
  }
  return result;
}

std::vector<Line2> AaSegmentHelper::CutOutsideRectangle(std::span<const Line2> segments, const Rect& rect) {
  std::vector<Line2> result;
  for (const Line2& segment : segments) {
    const Run run(segment);
    const Frame frame(rect, run.IsVertical);
    if (!frame.Touches(run)) {
      result.push_back(segment);
      continue;
    }
    if (run.Min < frame.Min) result.push_back(run.Piece(run.Min, frame.Min));
    if (run.Max > frame.Max) result.push_back(run.Piece(frame.Max, run.Max));
  }
  return result;
}

std::optional<Line2> AaSegmentHelper::GetProjectionOnClosestOutsideEdgeIfInside(const Rect& inner,
                                                                                const Rect& outer) {
  if (!outer.Contains(inner)) return std::nullopt;
  const std::pair<float, Line2> sides[] = {
      {outer.YMax() - inner.YMax(), {{inner.XMin(), outer.YMax()}, {inner.XMax(), outer.YMax()}}},
      {inner.XMin() - outer.XMin(), {{outer.XMin(), inner.YMax()}, {outer.XMin(), inner.YMin()}}},
      {inner.YMin() - outer.YMin(), {{inner.XMin(), outer.YMin()}, {inner.XMax(), outer.YMin()}}},
      {outer.XMax() - inner.XMax(), {{outer.XMax(), inner.YMax()}, {outer.XMax(), inner.YMin()}}},
  };
  const auto* nearest = &sides[0];
  for (const auto& side : sides) {
    if (side.first < nearest->first) nearest = &side;
  }
  return nearest->second;
}

}  // namespace kelpo
