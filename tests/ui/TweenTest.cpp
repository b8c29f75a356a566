#include <gmock/gmock.h>

#include <optional>

#include "engine/stage/Stage.h"
#include "ui/NumberCounterAnimator.h"
#include "ui/Tween.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::FloatNear;

TEST(Tween, ReportsProgressAndCanBeReplayed) {
  Stage stage;
  std::vector<float> shares;
  int done = 0;
  Tween tween(stage.Routines(), 0.3f, [&](float share) { shares.push_back(share); }, [&] { ++done; });
  stage.RunFrame(100ms);
  tween.Play();
  for (int i = 0; i < 5; ++i) stage.RunFrame(100ms);
  EXPECT_THAT(shares, ElementsAre(FloatNear(0.333f, 0.001f), FloatNear(0.667f, 0.001f), 1));
  EXPECT_EQ(done, 1);
  shares.clear();
  tween.Play();
  stage.RunFrame(500ms);
  tween.Play();
  tween.Stop();
  stage.RunFrame(500ms);
  EXPECT_THAT(shares, ElementsAre(1));
  EXPECT_EQ(done, 3);
}

TEST(Tween, MayBeDestroyedInItsCallback) {
  Stage stage;
  std::optional<Tween> tween;
  tween.emplace(stage.Routines(), 0.1f, [&](float) { tween.reset(); }, [] { ADD_FAILURE(); });
  tween->Play();
  stage.RunFrame(100ms);
  stage.RunFrame(100ms);
  EXPECT_FALSE(tween);
}

TEST(NumberCounterAnimator, SkipsNumbersThatChangeTooFast) {
  Stage stage;
  std::vector<std::string> shown;
  NumberCounterAnimator counter(stage.Routines(), [&](const std::string& text) { shown.push_back(text); });
  counter.Start(10, 13, 3);
  for (int i = 0; i < 4; ++i) stage.RunFrame(1s);
  EXPECT_THAT(shown, ElementsAre("10", "11", "12", "13"));
  shown.clear();
  counter.Start(0, 300, 1.5f);
  for (int i = 0; i < 200; ++i) stage.RunFrame(30ms);
  EXPECT_EQ(shown.size(), 51u);
  EXPECT_EQ(shown.at(1) + " " + shown.back(), "6 300");
  EXPECT_THROW(counter.Start(2, 1, 1), std::invalid_argument);
  shown.clear();
  counter.Start(5, 5, 1), counter.Start(1, 9, 0);
  EXPECT_THAT(shown, ElementsAre("5", "9"));
}

}  // namespace
}  // namespace kelpo
