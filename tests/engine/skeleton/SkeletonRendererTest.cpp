#include <gtest/gtest.h>

#include "engine/fixtures/TestStage.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/skeleton/SkeletonReader.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "engine/widgets/Canvas.h"

namespace kelpo {

namespace {

// Two squares of 2 x 2 units, one on the other; the upper one walks 4 units to the right in a second.
std::shared_ptr<SkeletonData> Squares() {
  const auto atlas = SpriteAtlas::Read(
      R"({"pixelsPerUnit": 2, "sprites": {"square": {"area": [0, 0, 4, 4]}}})", Texture::White(), "white");
  auto data = std::make_shared<SkeletonData>();
  ReadSkeleton(R"({"bones": [{"name": "root"}, {"name": "foot", "parent": "root"}],
                   "slots": [{"name": "below", "bone": "root", "attachment": "square", "color": [1, 0, 0, 1]},
                             {"name": "above", "bone": "foot", "attachment": "square", "color": [0, 1, 0, 1]}],
                   "skins": {"default": {"below": {"square": {}}, "above": {"square": {}}}},
                   "animations": {"walk": {"bones": {"foot": {"at": [[0, 0, 0], [1, 8, 0]]}}}}})",
               "squares", {atlas}, 0.5f, *data);
  return data;
}

}  // namespace

TEST(SkeletonRenderer, DrawsAnimationsAndSplitsSlots) {
  TestStage stage;
  SceneObject& object = stage.World.Add("Skeleton");
  SkeletonAnimation& animation = object.Add<SkeletonAnimation>();
  SkeletonRenderer& renderer = object.Add<SkeletonRenderer>();
  stage.World.RunFrame(16ms);  // without data there is nothing to play and nothing to see

  animation.Skin = "missing";
  animation.Data = Squares();
  stage.Add({-3, 0}, 1, Color::Red);
  EXPECT_EQ(stage.At({0, 0}), Black);
  EXPECT_EQ(stage.At({-3, 0}), Red);  // the others are drawn all the same

  animation.Skin = "";
  renderer.SetEnabled(false);
  renderer.SetEnabled(true);
  EXPECT_EQ(stage.At({0, 0}), Green);
  renderer.Properties.Light = Color(0, 1, 0, 0.5f);
  EXPECT_NEAR(stage.At({0, 0}).Green, 128, 1);
  renderer.Properties = {};

  animation.State().Set(0, "walk", false);
  animation.SkipsFrame = true;
  stage.World.RunFrame(1s);
  EXPECT_EQ(stage.At({0, 0}), Green);
  animation.SkipsFrame = false;
  EXPECT_EQ(stage.At({0, 0}), Red);
  EXPECT_EQ(stage.At({3.5f, 0}), Green);

  animation.State().ClearAll();
  animation.Skeleton().SetUp();
  animation.Data = Squares();
  renderer.SplitIntoParts({{"above", -1}});
  EXPECT_EQ(stage.At({0, 0}), Red);
  animation.Destroy();
  EXPECT_EQ(stage.At({0, 0}), Black);

  SceneObject& other = stage.World.Add("Other");
  other.Add<SkeletonAnimation>().Data = Squares();
  other.Add<SkeletonRenderer>().SplitIntoParts({{"above", -1}, {"below", 1}});
  EXPECT_EQ(stage.At({0, 0}), Red);
}

TEST(SkeletonGraphic, IsPlacedOnACanvas) {
  TestStage stage;
  Canvas& canvas = stage.World.Add("Canvas").Add<Canvas>();
  canvas.Reference = {80, 80};
  SceneObject& object = canvas.Owner().AddChild("Skeleton");
  object.Add<RectTransform>().AnchoredPosition = {20, 0};
  object.Transform().LocalScale = {5, 5, 1};
  object.Add<SkeletonAnimation>().Data = Squares();
  object.Add<SkeletonGraphic>().Color = {1, 1, 1, 0.5f};

  EXPECT_EQ(stage.At({0, 0}), Black);
  EXPECT_NEAR(stage.At({2, 0}).Green, 128, 1);
}

}  // namespace kelpo
