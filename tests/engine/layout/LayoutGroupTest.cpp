#include <gmock/gmock.h>

#include "engine/layout/LayoutGroup.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {
namespace {

class LayoutGroupTest : public testing::Test {
 protected:
  LayoutGroupTest() { _group.Owner().RectTransform()->SetSize({300, 200}); }

  static LayoutGroup& AddGroup(SceneObject& object) {
    object.Add<RectTransform>();
    return object.Add<LayoutGroup>();
  }
  RectTransform& AddItem(Vector2 size) {
    auto& rect = _group.Owner().AddChild("Item").Add<RectTransform>();
    rect.SetSize(size);
    return rect;
  }
  // From the upper left corner of the group: left, top, width and height.
  Rect Seen(const RectTransform& item) const {
    const Vector2 group = _group.Owner().RectTransform()->Size();
    const auto place = static_cast<Vector2>(item.Owner().Transform().LocalPosition());
    return {place.x + item.Area().x + group.x / 2, group.y / 2 - place.y - item.Area().YMax(), item.Size().x,
            item.Size().y};
  }

  Stage _stage;
  LayoutGroup& _group = AddGroup(_stage.Add("Group"));
};

TEST_F(LayoutGroupTest, RowsShareTheFreeSpace) {
  RectTransform& first = AddItem({50, 40});
  RectTransform& hidden = AddItem({70, 40});
  RectTransform& wide = AddItem({20, 60});
  wide.Owner().Add<LayoutElement>().Flexible = 1;
  hidden.Owner().SetActive(false);
  _group.Padding = {10, 0, 10, 20};
  _group.Spacing = {5, 5};
  _stage.RunFrame(1ms);
  EXPECT_EQ(Seen(first), (Rect{10, 20, 50, 40}));
  EXPECT_EQ(Seen(wide), (Rect{65, 20, 225, 60}));

  _group.Kind = LayoutKind::Column;
  _group.IsStretched = true;
  _stage.RunFrame(1ms);
  EXPECT_EQ(Seen(wide), (Rect{10, 65, 280, 135}));
}

TEST_F(LayoutGroupTest, GridsWrapTheirRows) {
  _group.Kind = LayoutKind::Grid;
  _group.Spacing = {10, 20};
  _group.Align = {0.5f, 1};
  std::vector<RectTransform*> items;
  for (int i = 0; i < 4; ++i) items.push_back(&AddItem({1, 1}));
  _stage.RunFrame(1ms);
  EXPECT_EQ(Seen(*items[1]), (Rect{155, 0, 100, 100}));
  EXPECT_EQ(Seen(*items[2]), (Rect{45, 120, 100, 100}));
}

TEST_F(LayoutGroupTest, ShrinksIfItsContentIsTooLarge) {
  _group.ShrinksToFit = true;
  const Vector3& scale = _group.Owner().Transform().LocalScale;
  for (const float expected : {1.0f, 0.75f, 0.5f}) {
    AddItem({200, 40});
    _stage.RunFrame(1ms);
    EXPECT_EQ(scale.x, expected);
  }
  const float left = Seen(*_group.Owner().Children().front()->RectTransform()).x;
  EXPECT_EQ((left - 150) * scale.x, -150) << "the content leaves the rectangle";
}

TEST_F(LayoutGroupTest, OuterGroupsFollowTheSizeOfInnerOnes) {
  _group.Kind = LayoutKind::Column;
  LayoutGroup& inner = AddGroup(_group.Owner().AddChild("Inner"));
  inner.FitsWidth = inner.FitsHeight = true;
  for (const float height : {60, 100, 80})
    inner.Owner().AddChild("Item").Add<RectTransform>().SetSize({100, height});
  RectTransform& below = AddItem({30, 30});
  _stage.RunFrame(1ms);
  EXPECT_EQ(Seen(*inner.Owner().RectTransform()), (Rect{0, 0, 300, 100}));
  EXPECT_EQ(Seen(below), (Rect{0, 100, 30, 30}));
}

}  // namespace
}  // namespace kelpo
