#include <gmock/gmock.h>

#include "engine/stage/RectTransform.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {
namespace {

class RectTransformTest : public testing::Test {
 protected:
  RectTransformTest() { _parent.SizeDelta = {200, 100}; }

  RectTransform& AddChild(SceneObject& parent) { return parent.AddChild("Child").Add<RectTransform>(); }
  static Vector2 Place(const RectTransform& rect) {
    return static_cast<Vector2>(rect.Owner().Transform().LocalPosition());
  }

  Stage _stage;
  RectTransform& _parent = _stage.Add("Parent").Add<RectTransform>();
};

TEST_F(RectTransformTest, IsPlacedByItsAnchors) {
  RectTransform& corner = AddChild(_parent.Owner());
  corner.AnchorMin = corner.AnchorMax = corner.Pivot = {1, 1};
  corner.AnchoredPosition = {-10, -10};
  RectTransform& border = AddChild(_parent.Owner());
  border.AnchorMin = {0, 0};
  border.AnchorMax = {1, 1};
  border.SizeDelta = {-20, -20};
  RectTransform& inner = AddChild(border.Owner());
  inner.AnchorMin = {0, 0};
  inner.AnchorMax = {0.5f, 1};
  inner.SizeDelta = {0, 0};

  EXPECT_EQ(Place(corner), (Vector2{90, 40}));
  EXPECT_EQ(inner.Size(), (Vector2{90, 80}));
  EXPECT_EQ(Place(inner), (Vector2{-45, 0}));

  _parent.SetSize({400, 100});
  EXPECT_EQ(Place(corner), (Vector2{190, 40}));
  EXPECT_EQ(inner.Size(), (Vector2{190, 80}));

  _parent.Pivot = {0, 0};
  EXPECT_EQ(Place(border), (Vector2{200, 50}));
}

TEST_F(RectTransformTest, FillsItsParentOrIsPinnedToAPoint) {
  RectTransform& child = AddChild(_parent.Owner());
  child.SizeDelta = {10, 10};
  child.Pin({1, 0});
  EXPECT_EQ(Place(child), (Vector2{100, -50}));
  EXPECT_EQ(child.Size(), (Vector2{10, 10}));
  child.Snap({0, 0}, {0.5f, 1});
  EXPECT_EQ(Place(child), (Vector2{-50, 0}));
  child.Cover();
  EXPECT_EQ(child.Size(), _parent.Size());
}

TEST_F(RectTransformTest, MovingTheTransformSetsTheAnchoredPosition) {
  RectTransform& child = AddChild(_parent.Owner());
  child.AnchorMin = child.AnchorMax = {0, 0};
  child.Owner().Transform().SetPosition({0, 0, 0});
  EXPECT_EQ(child.AnchoredPosition(), (Vector2{100, 50}));
  child.SizeDelta = {10, 10};
  EXPECT_EQ(Place(child), (Vector2{0, 0}));
}

TEST_F(RectTransformTest, UpdatesInACopyAndUnderANewParent) {
  RectTransform& child = AddChild(_parent.Owner());
  child.AnchorMin = {0, 0};
  child.AnchorMax = {1, 1};
  child.SizeDelta = {0, 0};
  const SceneObject& copy = _parent.Owner().Clone(_stage.ActiveScene().Root());
  EXPECT_EQ(copy.Children().front()->RectTransform()->Size(), (Vector2{200, 100}));

  RectTransform& other = _stage.Add("Other").Add<RectTransform>();
  other.SizeDelta = {50, 60};
  child.Owner().SetParent(&other.Owner(), Keep::LocalPlace);
  EXPECT_EQ(child.Size(), (Vector2{50, 60}));
}

TEST_F(RectTransformTest, ContainsPointsWhenRotated) {
  _parent.Owner().Transform().LocalAngles = {0, 60, 90};
  EXPECT_TRUE(_parent.Contains({0, 99}));
  EXPECT_TRUE(_parent.Contains({24, 0}));
  EXPECT_FALSE(_parent.Contains({26, 0}));
}

}  // namespace
}  // namespace kelpo
