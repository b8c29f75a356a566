#include <gmock/gmock.h>

#include "engine/motion/Animator.h"
#include "engine/motion/Motions.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Graphic.h"

namespace kelpo {
namespace {

TEST(KeyedCurve, IsSmoothBetweenKeysAndConstantOutside) {
  KeyedCurve curve;
  curve.Add({10, 4});
  curve.Add({0, 0});
  curve.Add({20, 14, 1, 0});
  for (const auto& [time, value] : std::vector<std::pair<float, float>>{
           {-5, 0}, {0, 0}, {2.5f, 0.625f}, {5, 2}, {10, 4}, {15, 7.75f}, {99, 14}}) {
    EXPECT_FLOAT_EQ(curve.At(time), value) << time;
  }
  EXPECT_EQ(KeyedCurve().At(3), 0);
}

class MotionTest : public testing::Test {
 protected:
  void Run(int frames) {
    for (int i = 0; i < frames; ++i) _stage.RunFrame(100ms);
  }
  float Width() const { return _object.Transform().LocalScale->x; }

  Stage _stage;
  SceneObject& _object = _stage.Add("Object");
  Motions& _motions = _stage.The<Motions>();
};

TEST_F(MotionTest, RunsMotionsInSequence) {
  auto& group = _object.Add<CanvasGroup>();
  bool isDone = false;
  _motions.Run(_object,
               {FadeTo(group, 0, 0.25f, Ease::Linear), ScaleTo(_object, {3, 1, 1}, 0.2f, Ease::Linear)},
               [&] { isDone = true; });
  Run(2);
  EXPECT_FLOAT_EQ(group.Alpha, 0.2f);
  Run(1);
  EXPECT_EQ(group.Alpha, 0);
  EXPECT_FLOAT_EQ(Width(), 1.5f);
  Run(2);
  EXPECT_FLOAT_EQ(Width(), 3);
  EXPECT_TRUE(isDone);
}

TEST_F(MotionTest, StopsWhenItsTargetIsDestroyed) {
  int applied = 0;
  bool isDone = false;
  _motions.Run(_object, {MoveNumber(0, 1, 1, [&](float) { ++applied; })}, [&] { isDone = true; });
  const auto stopped = _motions.Run(_object, {MoveNumber(0, 1, 1, [&](float) { ++applied; })});
  Run(1);
  _motions.Stop(stopped);
  Run(1);
  _object.DestroyNow();
  Run(20);
  EXPECT_EQ(applied, 3);
  EXPECT_FALSE(isDone);
}

TEST_F(MotionTest, PunchScaleReturnsToTheStart) {
  _motions.Run(_object, {PunchScale(_object, {0.1f, 0.1f, 0.1f}, 0.5f)});
  float most = 0;
  for (int i = 0; i < 25; ++i) {
    _stage.RunFrame(20ms);
    most = std::max(most, Width());
  }
  EXPECT_NEAR(most, 1.08f, 0.02f);
  EXPECT_FLOAT_EQ(Width(), 1);
}

class Relay final : public Component {
 public:
  int Ends = 0;
  Operation End{this, "End", &Relay::Count};

 private:
  void Count() { ++Ends; }
};

TEST_F(MotionTest, AnimatorPlaysByTriggersAndParameters) {
  auto& relay = _object.Add<Relay>();
  auto& animator = _object.Add<Animator>();
  animator.Clips =
      std::vector<AnimationClip>{{.Name = "Pop",
                                  .Seconds = 0.3f,
                                  .Tracks = {{".", "Transform.LocalScale.x", {{0, 1}, {0.3f, 2}}}},
                                  .AtEnd = "Relay.End"},
                                 {.Name = "Sway",
                                  .Seconds = 1,
                                  .IsLooped = true,
                                  .Tracks = {{".", "Transform.LocalAngles.z", {{0, 10}}}},
                                  .When = "IsOpen"},
                                 {.Name = "Idle", .IsLooped = true}};
  Run(1);
  EXPECT_EQ(animator.Playing(), "Idle");
  animator.Set("IsOpen", 1);
  Run(1);
  EXPECT_EQ(animator.Playing(), "Sway");
  EXPECT_EQ(_object.Transform().LocalAngles->z, 10);

  animator.SetTrigger("Pop");
  Run(1);
  EXPECT_EQ(animator.Playing(), "Pop");
  Run(2);
  EXPECT_FLOAT_EQ(Width(), 2);
  EXPECT_EQ(relay.Ends, 1);
  Run(1);
  EXPECT_EQ(animator.Playing(), "Sway");
  animator.SetTrigger("Pop");
  animator.ResetTrigger("Pop");
  Run(1);
  EXPECT_EQ(animator.Playing(), "Sway");
}

}  // namespace
}  // namespace kelpo
