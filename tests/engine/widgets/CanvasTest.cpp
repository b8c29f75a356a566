#include <gtest/gtest.h>

#include "engine/fixtures/TestPicture.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/ClipArea.h"
#include "engine/widgets/Picture.h"

namespace kelpo {

namespace {

// A canvas of 100 x 50 units on a screen of 80 x 80 pixels: 0.8 pixels for each unit.
class CanvasTest : public testing::Test {
 protected:
  CanvasTest() { _canvas.Reference = {100, 50}; }

  Picture& Add(SceneObject& parent, Vector2 place, Vector2 size, const Color& color) {
    SceneObject& object = parent.AddChild("Square");
    auto& rect = object.Add<RectTransform>();
    rect.SetSize(size);
    rect.AnchoredPosition = place;
    auto& picture = object.Add<Picture>();
    picture.Color = color;
    return picture;
  }
  Pixel At(Vector2 place) {
    _stage.RunFrame(16ms);
    const Vector2 pixel = _canvas.ToScreen(place);
    return _screen.Read().At(static_cast<int>(pixel.x), 79 - static_cast<int>(pixel.y));
  }

  Device _screen{"test", 80, 80, true};
  Stage _stage;
  Canvas& _canvas = _stage.Add("Canvas").Add<Canvas>();
  SceneObject& _top = _canvas.Owner();
};

constexpr Pixel red{255, 0, 0, 255}, green{0, 255, 0, 255};

TEST_F(CanvasTest, FillsTheScreenAndDrawsLaterObjectsAbove) {
  Add(_top, {0, 45}, {100, 10}, Color::Red);
  EXPECT_EQ(_top.RectTransform()->Size(), (Vector2{100, 100}));
  EXPECT_EQ(At({40, 45}), red);
  Add(_top, {40, 45}, {10, 10}, Color::Green);
  EXPECT_EQ(At({40, 45}), green);
}

TEST_F(CanvasTest, ClipsAndFadesItsChildren) {
  SceneObject& view = _top.AddChild("View");
  view.Add<RectTransform>().SetSize({40, 40});
  view.Add<ClipArea>();
  Add(view, {0, 0}, {90, 90}, Color::Red);
  EXPECT_EQ(At({15, 15}), red);
  EXPECT_EQ(At({25, 15}), Black);

  auto& group = view.Add<CanvasGroup>();
  group.Alpha = 0.5f;
  EXPECT_NEAR(At({15, 15}).Red, 128, 1);
  group.Alpha = 0;
  EXPECT_EQ(At({15, 15}), Black);
}

TEST_F(CanvasTest, DrawsPartlyFilledPictures) {
  Picture& picture = Add(_top, {0, 0}, {50, 50}, Color::Red);
  const auto isFilled = [&](float amount, FillFrom from, Vector2 place) {
    picture.FillAmount = amount;
    picture.FillFrom = from;
    return At(place) == red;
  };
  EXPECT_TRUE(isFilled(0.5f, FillFrom::Left, {-20, 20}));
  EXPECT_FALSE(isFilled(0.5f, FillFrom::Left, {10, 20}));
  EXPECT_TRUE(isFilled(0.25f, FillFrom::Top, {0, 20}));
  EXPECT_FALSE(isFilled(0.25f, FillFrom::Top, {0, 0}));
  EXPECT_TRUE(isFilled(0.6f, FillFrom::Clock, {20, -20}));
  EXPECT_TRUE(isFilled(0.6f, FillFrom::Clock, {-3, -20}));
  EXPECT_FALSE(isFilled(0.6f, FillFrom::Clock, {-20, 0}));
}

}  // namespace
}  // namespace kelpo
