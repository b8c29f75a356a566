#include <gmock/gmock.h>

#include "engine/picture/SpriteRenderer.h"
#include "engine/skeleton/SkeletonReader.h"
#include "engine/stage/Stage.h"
#include "presentation/Figure.h"
#include "presentation/effects/PaintingEffect.h"
#include "skeletons/RigSkeleton.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

RigSide Body(const std::string& bone = "main") {
  auto data = std::make_shared<SkeletonData>();
  ReadSkeleton(R"({"name": "walker", "bones": [{"name": ")" + bone + R"("}], "animations": {
    "walk1": {"duration": 0.8}, "strike": {"duration": 2},
    "walk_ref": {"bones": {")" +
                   bone + R"(": {"at": [[0, 0, 0], [0.5, 2, 0]]}}}}})",
               "walker", {}, 1, *data);
  return {data};
}

TEST(Figure, DoesNothingUntilItIsDressed) {
  const TestLog log;
  Stage stage;
  SceneObject& object = stage.Add("Walker");
  object.Add<SkeletonAnimation>();
  auto& figure = object.Add<Figure>();
  const auto act = [&] {
    figure.SwitchTo("walk1", 0, 0.5f);
    stage.RunFrame(16ms);
    return figure.PlayOnce("strike", 1, 0.5f);
  };
  EXPECT_EQ(DurationOf(act()), 0s);
  EXPECT_FALSE(figure.Plays("walk1", 0));
  EXPECT_EQ(figure.StepSpeed("walk1", 3), 3);

  figure.Dress(Body());
  EXPECT_EQ(DurationOf(act()), 500ms);
  EXPECT_TRUE(figure.Plays("walk1", 0));
  EXPECT_EQ(figure.StepSpeed("walk1", 3), 4);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(DurationOf(figure.PlayOnce("dance", 1)), 0s);
  EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("Animation dance does not exist. Bad animation naming")));

  figure.Dress(Body("trunk"));  // without a bone "main", the step length is unknown
  EXPECT_EQ(figure.StepSpeed("walk1", 3), 3);
}

TEST(Figure, CanBeStoppedAndAdvanced) {
  Stage stage;
  SceneObject& object = stage.Add("Walker");
  object.Add<SkeletonAnimation>();
  auto& figure = object.Add<Figure>();
  figure.StopAllAnimations();
  figure.SetAlpha(0.5f);
  figure.PoseModelAtTime(1);
  figure.Dress(Body());

  const Figure::Entry strike = figure.PlayOnceIfNotPlaying("strike", 1);
  EXPECT_EQ(figure.PlayOnceIfNotPlaying("strike", 1), strike);
  figure.StopAnimation("walk1", 1, 0);
  EXPECT_EQ(figure.GetCurrent(1), strike);
  figure.SetCurrentToEnd(1);
  EXPECT_TRUE(figure.IsBusy(1));
  figure.PoseModelAtTime(0.02f);
  EXPECT_FALSE(figure.Plays("strike", 1));
  figure.StopAllAnimations();
  EXPECT_EQ(figure.GetCurrent(1), nullptr);
  figure.SetAlpha(0.5f);
  EXPECT_EQ(figure.Body().Light.a, 0.5f);
}

TEST(Figure, PrefersAnySkinToTheDefaultOne) {
  SkeletonData data;
  for (const auto& [skin, picked] : {std::pair("default", "default"), {"red", "red"}, {"blue", "red"}}) {
    data.Skins.push_back(std::make_shared<Skin>(skin));
    EXPECT_EQ(PickSkinName(data), picked);
  }
}

TEST(PaintingEffect, ShowsTheMostImportantTint) {
  Stage stage;
  SceneObject& object = stage.Add("Figure");
  const auto& shown = object.AddChild("Picture").Add<SpriteRenderer>().Properties;
  auto& painting = object.Add<PaintingEffect>();
  const auto& flames = object.AddChild("Flames").Add<SpriteRenderer>().Properties;
  constexpr PaintingEffect::EffectInfo hit{1, {1, 1, 1, 0.6f}, Color::White};
  painting.TurnOn(PaintingEffect::Frozen);
  painting.Blink(hit, 0, 0.06f);
  stage.RunFrame(16ms);
  EXPECT_EQ(shown.Dark, hit.Black);
  stage.RunFrame(100ms);
  EXPECT_EQ(shown.Dark, PaintingEffect::Frozen.Black);
  EXPECT_EQ(flames.Light, Color::White);
  object.SetActive(false);
  EXPECT_EQ(shown.Light, Color::White);
}

}  // namespace
}  // namespace kelpo
