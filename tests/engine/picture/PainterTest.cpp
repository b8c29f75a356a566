#include <gtest/gtest.h>

#include "engine/fixtures/TestStage.h"
#include "engine/picture/LineRenderer.h"
#include "engine/picture/MeshRenderer.h"
#include "engine/picture/Painter.h"
#include "engine/picture/SortingGroup.h"
#include "engine/picture/TextRenderer.h"

namespace kelpo {

TEST(Painter, SortsByLayerOrderAndHeight) {
  TestStage stage;
  SpriteRenderer& lower = stage.Add({0, -0.5f}, 2, Color::Red);
  SpriteRenderer& higher = stage.Add({0, 0.5f}, 2, Color::Green);
  EXPECT_EQ(stage.At({0, 0}), Red);
  higher.SortingOrder = 1;
  EXPECT_EQ(stage.At({0, 0}), Green);
  lower.SortingLayer = 1;
  EXPECT_EQ(stage.At({0, 0}), Red);
  lower.Owner().SetActive(false);
  EXPECT_EQ(stage.At({0, 0}), Green);
}

TEST(Painter, SortsAGroupAsOneObject) {
  TestStage stage;
  SceneObject& group = stage.Place(stage.World.Add("Group"), {0, 1});
  group.Add<SortingGroup>();
  stage.Add(group.AddChild("Part"), {0, -1}, 2, Color::Green, 100);
  stage.Add({0, -0.5f}, 1, Color::Red);  // lower than the group, though its part has a higher order
  EXPECT_EQ(stage.At({0, 0}), Red);
  group.Get<SortingGroup>()->SortingOrder = 1;
  EXPECT_EQ(stage.At({0, 0}), Green);
}

TEST(Painter, LightsAllButShiningGroups) {
  TestStage stage;
  SceneObject& group = stage.World.Add("Lamp");
  group.Add<SortingGroup>();
  stage.Add(group.AddChild("Glass"), {0, 0}, 2, Color::Green);
  stage.World.The<Painter>().LightAt = [](Vector2, const Rect&) { return Color(1, 0, 0); };
  EXPECT_EQ(stage.At({0, 0}).Green, 0);
  group.Get<SortingGroup>()->Shines = true;
  EXPECT_EQ(stage.At({0, 0}), Green);
}

TEST(Painter, KnowsWhatIsVisibleEvenWithoutAScreen) {
  for (const bool hasScreen : {true, false}) {
    std::optional<Device> device;
    if (hasScreen) device.emplace("test", 80, 80, true);
    Stage world;
    Camera& eye = world.Add("Eye").Add<Camera>();
    SceneObject& object = world.Add("Text");
    TextRenderer& text = object.Add<TextRenderer>();
    text.Text = "Here";
    world.RunFrame(16ms);
    EXPECT_TRUE(text.IsVisible());
    object.Transform().LocalPosition = {100, 0, 0};
    world.RunFrame(16ms);
    world.RunFrame(16ms);
    EXPECT_FALSE(text.IsVisible());
    object.Transform().LocalPosition = {0, 0, 0};
    object.SetLayer(8);
    eye.Mask = 1;
    world.RunFrame(16ms);
    EXPECT_FALSE(text.IsVisible());
  }
}

TEST(Painter, DrawsMeshesLinesAndClipGauges) {
  TestStage stage;
  MeshRenderer& mesh = stage.World.Add("Mesh").Add<MeshRenderer>();
  mesh.Color = Color::Red;
  mesh.SetMesh({{{-4, -4}, {-2, -4}, {-4, -2}}, {}, {0, 1, 2}});
  EXPECT_EQ(stage.At({-3.7f, -3.7f}), Red);
  EXPECT_EQ(stage.At({-2.3f, -2.3f}), Black);
  EXPECT_THROW(mesh.SetMesh({{{0, 0}}, {}, {0, 0, 1}}), std::invalid_argument);
  Image redOverGreen(1, 2, Green);
  redOverGreen.At(0, 0) = Red;
  mesh.Texture = std::make_shared<Texture>(std::move(redOverGreen));
  mesh.Color = Color::White;
  mesh.SetMesh({{{-4, -4}, {-2, -4}, {-4, -2}}, {{0, 0}, {1, 0}, {0, 1}}, {0, 1, 2}});
  EXPECT_EQ(stage.At({-3.9f, -2.3f}), Red);
  EXPECT_EQ(stage.At({-3.9f, -3.9f}), Green);

  LineRenderer& line = stage.World.Add("Line").Add<LineRenderer>();
  line.Points = std::vector<Vector2>{{-4, 2}, {4, 2}};
  line.StartWidth = 1;
  line.EndWidth = 1;
  line.StartColor = Color::Green;
  line.EndColor = Color::Green;
  EXPECT_EQ(stage.At({3, 2.2f}), Green);
  EXPECT_EQ(stage.At({3, 2.8f}), Black);

  // Two clips, one and a half full.
  SpriteRenderer& gauge = stage.Add({0, 0}, 4, Color::Green);
  gauge.Mode = SpriteMode::ClipGauge;
  gauge.Properties.ClipsCount = 8;
  gauge.Properties.FilledClipsCount = 1.5f;
  gauge.Properties.EmptyClipColor = Color::Red;
  EXPECT_EQ(stage.At({-1, 0}), Green);
  EXPECT_EQ(stage.At({0, 0}), Black);
  EXPECT_EQ(stage.At({0.6f, 0}), Green);
  EXPECT_EQ(stage.At({1.5f, 0}), Red);
}

TEST(Painter, DrawsLinesAndScreensOverTheWorld) {
  class Grid final : public Component {
    void OnDrawn() override { Owner().Stage().The<Painter>().DrawLine({-3, 1.05f}, {3, 1.05f}, Color::Red); }
  };
  TestStage stage;
  stage.Add({0, 0}, 8, Color::Blue, 100);
  stage.World.Add("Grid").Add<Grid>();
  stage.World.The<Painter>().AddScreen([](DrawList& list) {
    DrawSprite(list, *Sprite::Whole(Texture::White()), {}, {0, 0, 10, 10}, Color::Green);
  });
  EXPECT_GT(stage.At({0, 1.05f}).Red, 200);
  EXPECT_EQ(stage.At({-3.5f, -3.5f}), Green);
}

// Sprites are divided into squares for the lighting, but into a limited number: in squares of one unit, this
// one would take for ever.
TEST(Painter, DrawsHugeSprites) {
  TestStage stage;
  stage.Add({0, 0}, 1e9f, Color::Red);
  EXPECT_EQ(stage.At({0, 0}), Red);
}

// In half of a screen, or on a turned one, players must still see whom they can shoot.
TEST(Camera, ShowsAsMuchInAnUprightWindowAsInAWideOne) {
  TestStage stage;
  EXPECT_EQ(stage.Eye.AreaFor({1280, 720}).height, 8);
  EXPECT_EQ(stage.Eye.AreaFor({720, 1280}).width, 8);
  EXPECT_EQ(stage.Eye.AreaFor({720, 1280}).height, stage.Eye.AreaFor({1280, 720}).width);
}

TEST(Camera, DrawsIntoTextures) {
  TestStage stage;
  stage.Add({-2, 0}, 4, Color::Red);
  stage.World.RunFrame(16ms);
  const auto picture = stage.Eye.Capture(16, 8);
  EXPECT_EQ(picture->Pixels()->At(6, 4), Red);
  EXPECT_EQ(picture->Pixels()->At(9, 4), Black);
  for (const int y : {1, 6}) EXPECT_EQ(picture->Pixels()->At(6, y), Black);

  Camera& second = stage.World.Add("Second").Add<Camera>();
  second.Size = 4;
  const auto target = std::make_shared<Texture>(8, 8);
  second.Target = target;
  EXPECT_EQ(stage.At({-1, 0}), Red);
  EXPECT_EQ(stage.Screen.Read(target.get()).At(2, 4), Red);
  EXPECT_EQ(stage.World.The<Painter>().MainCamera(), &stage.Eye);
}

}  // namespace kelpo
