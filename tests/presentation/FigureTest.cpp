#include <gtest/gtest.h>

#include "engine/skeleton/SkeletonReader.h"
#include "engine/stage/Stage.h"
#include "presentation/Figure.h"

namespace kelpo {
namespace {

std::shared_ptr<const SkeletonData> Body() {
  auto data = std::make_shared<SkeletonData>();
  ReadSkeleton(R"({"name": "walker", "bones": [{"name": "main"}], "animations": {
    "walk1": {"duration": 0.8}, "strike": {"duration": 2},
    "walk_ref": {"bones": {"main": {"at": [[0, 0, 0], [0.5, 2, 0]]}}}}})",
               "walker", {}, 1, *data);
  return data;
}

TEST(Figure, DoesNothingUntilItHasABody) {
  Stage stage;
  SceneObject& object = stage.Add("Walker");
  object.Add<SkeletonAnimation>();
  auto& figure = object.Add<Figure>();
  const auto act = [&] {
    figure.SwitchTo("walk1", 0, 0.5f);
    stage.RunFrame(16ms);
    return figure.PlayOnce("strike", 1, 0.5f);
  };
  EXPECT_EQ(DurationOf(act()), 0);
  EXPECT_FALSE(figure.Plays("walk1", 0));
  EXPECT_EQ(figure.StepSpeed("walk1", 3), 3);

  figure.Dress(Body());
  EXPECT_EQ(DurationOf(act()), 0.5f);
  EXPECT_TRUE(figure.Plays("walk1", 0));
  EXPECT_EQ(figure.StepSpeed("walk1", 3), 4);
  EXPECT_EQ(DurationOf(figure.PlayOnce("dance", 1)), 0);
}

}  // namespace
}  // namespace kelpo
