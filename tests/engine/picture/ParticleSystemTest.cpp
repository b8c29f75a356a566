#include <gtest/gtest.h>

#include "engine/picture/ParticleSystem.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

namespace {

void Pass(Stage& stage, int frames) {
  for (int i = 0; i < frames; ++i) stage.RunFrame(100ms);
}

}  // namespace

TEST(ParticleSystem, StopLetsFlyingParticlesFinish) {
  Stage stage;
  SceneObject& object = stage.Add("Effect");
  ParticleSystem& upper = object.Add<ParticleSystem>();
  ParticleSystem& lower = object.AddChild("Inner").Add<ParticleSystem>();
  for (ParticleSystem* system : {&upper, &lower}) system->Randomness = 0;
  Pass(stage, 20);
  EXPECT_NEAR(upper.Count(), 10, 1);  // ten in a second, and each lives for one

  upper.Stop();
  EXPECT_FALSE(lower.IsPlaying());
  Pass(stage, 5);
  EXPECT_NEAR(lower.Count(), 5, 1);
  Pass(stage, 6);
  EXPECT_EQ(lower.Count(), 0);
}

TEST(ParticleSystem, FillsItsConeAlongTheXAxis) {
  Stage stage;
  ParticleSystem& particles = stage.Add("Bubbles").Add<ParticleSystem>();
  particles.PlaysOnEnable = false;
  particles.IsLooping = false;
  particles.Burst = 500;
  particles.Rate = 0;
  particles.Speed = 0;
  particles.StartSize = Vector2{0, 0};
  particles.Shape = ParticleShape::Cone;
  particles.Length = 4;
  particles.Angle = 30;
  Pass(stage, 1);
  EXPECT_EQ(particles.Count(), 0);
  particles.Play();
  Pass(stage, 1);
  EXPECT_EQ(particles.Count(), 500);

  const Rect bounds = particles.Bounds();
  EXPECT_NEAR(bounds.XMax(), 4, 0.1f);
  EXPECT_NEAR(bounds.YMax(), 2, 0.15f);
  EXPECT_NEAR(bounds.YMin(), -2, 0.15f);
  EXPECT_GE(bounds.XMin(), 0);
  Pass(stage, 20);
  EXPECT_FALSE(particles.IsPlaying());
}

// Nothing is drawn of a system whose bounds are outside the picture.
TEST(ParticleSystem, HasItsBoundsWhereItIs) {
  for (const bool usesWorldSpace : {false, true}) {
    Stage stage;
    SceneObject& object = stage.Add("Effect");
    object.Transform().LocalPosition = {50, 0, 0};
    ParticleSystem& particles = object.Add<ParticleSystem>();
    particles.UsesWorldSpace = usesWorldSpace;
    Pass(stage, 10);
    EXPECT_NEAR(particles.Bounds().Center().x, 50, 5);
  }
}

}  // namespace kelpo
