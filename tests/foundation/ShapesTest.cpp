#include <gmock/gmock.h>

#include "foundation/AaSegmentHelper.h"
#include "foundation/Circle.h"
#include "foundation/Polygon.h"
#include "foundation/Rnd.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

constexpr Rect Area{0, 0, 10, 10};

TEST(Polygon, InflatesEveryCornerOutwards) {
  EXPECT_THAT(Polygon::NewBox(2).Inflate(1).Points,
              ElementsAre(Vector2{-2, -2}, Vector2{-2, 2}, Vector2{2, 2}, Vector2{2, -2}));

  const Polygon arrow{{{0, 0}, {0, 4}, {4, 4}, {1, 3}}};  // clockwise, its last corner dents inwards
  EXPECT_TRUE(arrow.PointIsConcave(3));
  EXPECT_FALSE(arrow.PointIsConcave(0));
  const Vector2 dent = arrow.Inflate(0.1f).Points[3];
  EXPECT_LT(Vector2::Distance(dent, {4, 0}), Vector2::Distance({1, 3}, {4, 0}));
}

TEST(Polygon, HasABoundingBox) {
  EXPECT_EQ((Polygon{{{3, 0}, {1, 1}, {2, -1}}}.GetBoundingBox()), (Rect{1, -1, 2, 2}));
}

TEST(Circle, IntersectsCirclesAndSectors) {
  EXPECT_FALSE((Circle{{0, 0}, 1}.IntersectsCircle({{2, 0}, 1})));
  const Circle reach{{0, 0}, 10};
  EXPECT_TRUE((Circle{{5, 0}, 1}.IntersectsSector(reach, {1, 0}, 10)));
  EXPECT_FALSE((Circle{{0, 5}, 1}.IntersectsSector(reach, {1, 0}, 10)));
  EXPECT_TRUE((Circle{{0, 0.5f}, 1}.IntersectsSector(reach, {1, 0}, 10)));
}

TEST(AaSegmentHelper, CutsSegmentsAtARectangle) {
  const std::vector<Line2> segments{{{5, 12}, {5, -2}}, {{-3, 4}, {4, 4}}, {{20, 0}, {20, 9}}};
  EXPECT_THAT(AaSegmentHelper::CutInsideRectangle(segments, Area),
              ElementsAre(Line2{{5, 0}, {5, 10}}, Line2{{0, 4}, {4, 4}}));
  EXPECT_THAT(
      AaSegmentHelper::CutOutsideRectangle(segments, Area),
      ElementsAre(Line2{{5, -2}, {5, 0}}, Line2{{5, 10}, {5, 12}}, Line2{{-3, 4}, {0, 4}}, segments[2]));
  EXPECT_EQ(AaSegmentHelper::GetProjectionOnClosestOutsideEdgeIfInside({1, 1, 2, 2}, Area),
            (Line2{{0, 3}, {0, 1}}));
}

TEST(Line2, IntersectsOtherLines) {
  const Line2 line{{0, 0}, {4, 4}};
  EXPECT_EQ(line.LineSegmentIntersection({{0, 4}, {4, 0}}), (Vector2{2, 2}));
  EXPECT_EQ(line.LineSegmentIntersection({{0, 4}, {1, 3}}), std::nullopt);
  EXPECT_EQ((Line2{{0, 0}, {0.1f, 0.1f}}).LineSegmentIntersection({{0.5f, 0}, {0.1f, 0.1f}}),
            (Vector2{0.1f, 0.1f}));  // they share an end
  EXPECT_EQ(line.LineIntersection({{0, 4}, {1, 3}}), (Vector2{2, 2}));
  EXPECT_EQ(line.LineIntersection({{1, 0}, {2, 1}}), std::nullopt);
}

TEST(Line2, GivesRandomPointsOnSegments) {
  Rnd rnd(1);
  const std::vector<Line2> segments{{{0, 0}, {0, 0}}, {{0, 1}, {3, 1}}};
  for (int i = 0; i < 50; ++i) EXPECT_EQ(Line2::GetRandomPointOnAny(segments, rnd).y, 1);
  EXPECT_THROW(Line2::GetRandomPointOnAny({}, rnd), std::invalid_argument);
}

}  // namespace
}  // namespace kelpo
