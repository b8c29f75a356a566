#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/skeleton/AnimationState.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonReader.h"

namespace kelpo {
namespace {

// An arm on a body: the hand is 10 along the arm. Red and blue are pictures of 4 x 2 pixels.
constexpr const char* Puppet = R"({
  "name": "puppet",
  "bones": [{"name": "body"}, {"name": "arm", "parent": "body", "at": [0, 20]},
            {"name": "hand", "parent": "arm", "at": [10, 0]}],
  "slots": [{"name": "back", "bone": "body"}, {"name": "palm", "bone": "hand", "attachment": "red"},
            {"name": "hat", "bone": "body"}],
  "skins": {"default": {"palm": {"red": {}, "blue": {"at": [2, 1]}}, "back": {"red": {}}}, "blue": {"palm": {"red": {"sprite": "blue"}}}},
  "animations": {
    "wave": {"bones": {"arm": {"angle": [[0, 0], [1, 90], [2, 0]]}}},
    "lift": {"bones": {"body": {"at": [[0, 0, 8]]}, "arm": {"angle": [[0, 350]]}}, "duration": 1},
    "show": {"slots": {"palm": {"attachment": [[0, "blue"], [0.5, null]], "color": [[0, 1, 0, 0, 0.5]]}},
             "order": [[0, ["palm", "hat"]], [0.5], [0.7, ["hat", "back"]]], "duration": 1}
  }
})";

std::shared_ptr<const SpriteAtlas> MakeAtlas() {
  Image image(8, 2, {255, 0, 0, 255});
  image.Paste(Image(4, 2, {0, 0, 255, 255}), 4, 0);
  return SpriteAtlas::Read(R"({"sprites": {"red": {"area": [0, 0, 4, 2]}, "blue": {"area": [4, 0, 4, 2]}}})",
                           std::make_shared<const Texture>(std::move(image)), "colours");
}

std::shared_ptr<SkeletonData> MakePuppet(float scale = 1) {
  auto data = std::make_shared<SkeletonData>();
  ReadSkeleton(Puppet, "puppet", {MakeAtlas()}, scale, *data);
  return data;
}

class SkeletonTest : public testing::Test {
 protected:
  void Run(float seconds) {
    State.Update(seconds);
    State.Apply(Puppet);
  }
  Vector2 Hand() const { return Puppet.Bone("hand").Origin; }
  std::string Palm() const { return Puppet.Shown(1) != nullptr ? Puppet.Shown(1)->Name : ""; }

  std::shared_ptr<SkeletonData> Data = MakePuppet();
  Skeleton Puppet{Data};
  AnimationState State{Data};
};

TEST_F(SkeletonTest, StartsInTheSetupPoseAtItsScale) {
  EXPECT_EQ(Hand(), Vector2(10, 20));
  EXPECT_EQ(Puppet.Bounds(), Rect(8, 19, 4, 2));
  EXPECT_EQ(Skeleton(MakePuppet(0.5f)).Bounds(), Rect(4, 9.5f, 2, 1));

  Puppet.Scale = {-1, 1};
  Run(0);
  EXPECT_EQ(Hand(), Vector2(-10, 20));
}

TEST_F(SkeletonTest, AnimatesBonesAndKeepsTheLastPose) {
  State.Set(0, "wave", true);
  Run(1);
  EXPECT_EQ(Hand(), Vector2(0, 30));
  Run(2.5f);
  EXPECT_EQ(Hand(), Vector2::Rotate({10, 0}, 45) + Vector2(0, 20));

  const Vector2 last = Hand();
  State.ClearAll();
  Run(1);
  EXPECT_EQ(Hand(), last);
  Puppet.SetUp();
  EXPECT_EQ(Hand(), Vector2(10, 20));
}

TEST_F(SkeletonTest, CrossFadesAlongTheShorterAngle) {
  Data->DefaultMix = 1;
  State.Set(0, "wave", false)->TimeScale = 0;
  Run(2);
  State.Set(0, "lift", false);
  Run(0.5f);
  EXPECT_EQ(Hand(), Vector2::Rotate({10, 0}, -5) + Vector2(0, 24));  // half way to -10 degrees and 8 up
  State.SetEmpty(0, 0.25f);
  Run(0.25f);
  EXPECT_EQ(Hand(), Vector2(10, 20));
}

TEST_F(SkeletonTest, HigherTracksBlendOverLowerOnes) {
  State.Set(0, "lift", true);
  State.Set(2, "wave", false)->Alpha = 0.5f;
  Run(1);
  EXPECT_EQ(Hand(), Vector2::Rotate({10, 0}, 40) + Vector2(0, 28));  // between -10 and 90 degrees
}

TEST_F(SkeletonTest, AnimationsSetAttachmentsAndDrawingOrder) {
  Puppet.SetAttachment("back", "red");
  State.Set(0, "show", false);
  Run(0.1f);
  EXPECT_EQ(Palm(), "blue");
  EXPECT_EQ(Puppet.DrawOrder(), (std::vector{0, 2, 1}));
  Run(0.5f);
  EXPECT_EQ(Palm(), "");
  EXPECT_EQ(Puppet.DrawOrder(), (std::vector{0, 1, 2}));
  Run(0.2f);
  EXPECT_EQ(Puppet.DrawOrder(), (std::vector{0, 2, 1}));

  State.SetEmpty(0, 0);
  Run(0.1f);
  EXPECT_EQ(Palm(), "red");
  EXPECT_NE(Puppet.Shown(0), nullptr);
  Puppet.SetAttachment("back", "");
  EXPECT_EQ(Puppet.Shown(0), nullptr);
  EXPECT_THROW(Puppet.SetAttachment("back", "blue"), std::runtime_error);
  EXPECT_THROW(Puppet.SetAttachment("front", ""), std::runtime_error);
}

TEST_F(SkeletonTest, SkinsFallBackToTheDefaultUnlessWhole) {
  Puppet.SetSkin("blue");
  Puppet.SetUpSlots();
  EXPECT_EQ(Puppet.Shown(1)->Points[3].U, 0.5f);
  Puppet.SetAttachment("palm", "blue");
  EXPECT_EQ(Palm(), "blue");

  Puppet.SetSkin(std::make_shared<Skin>("empty", true));
  EXPECT_EQ(Palm(), "blue");
  Puppet.SetUpSlots();
  EXPECT_EQ(Palm(), "");
  EXPECT_THROW(Puppet.SetSkin("green"), std::runtime_error);
}

TEST_F(SkeletonTest, PlaysQueuedAnimationsAndReportsTheirEnds) {
  std::string ended;
  const auto note = [&ended](const char* what) { return [&ended, what] { ended += what; }; };
  const auto first = State.Set(0, "lift", false);
  first->Completed = note("a");
  State.Add(0, "wave", true)->Completed = note("b");
  State.AddEmpty(0, 0)->Completed = note("c");

  Run(0.75f);
  EXPECT_TRUE(State.Current(0)->Shows("lift"));
  Run(0.75f);
  EXPECT_TRUE(State.Current(0)->Shows("wave"));
  EXPECT_FLOAT_EQ(State.Current(0)->Time, 0.5f);
  EXPECT_TRUE(first->IsComplete());
  Run(1.25f);
  EXPECT_TRUE(State.Current(0)->Shows("wave"));
  Run(1);
  EXPECT_EQ(State.Current(0)->Clip, nullptr);
  Run(1);
  Run(1);
  EXPECT_EQ(ended, "abc");
}

// As in a menu that nobody has left for a week.
TEST_F(SkeletonTest, LoopsAtTheSameSpeedForDays) {
  const auto wave = State.Set(0, "wave", true);  // takes 2 seconds
  for (int i = 0; i < 605; ++i) State.Update(1000);
  int rounds = 0;
  wave->Completed = [&rounds] { ++rounds; };
  for (int frame = 0; frame < 1445; ++frame) State.Update(1.0f / 144);
  EXPECT_EQ(rounds, 5);
}

TEST_F(SkeletonTest, MayBeDestroyedInItsCallback) {
  auto state = std::make_unique<AnimationState>(Data);
  state->Set(0, "lift", false)->Completed = [&state] { state = nullptr; };
  state->Set(1, "lift", false)->Completed = [] {};
  state->Update(5);
  EXPECT_EQ(state, nullptr);
}

TEST(SkeletonData, CopiesCanBeExtendedAndReordered) {
  const std::shared_ptr<SkeletonData> base = MakePuppet();
  SkeletonData hero = *base;
  ReadSkeleton(R"({"bones": [{"name": "hand"}, {"name": "blade", "parent": "hand", "at": [5, 0]}],
                   "slots": [{"name": "sword", "bone": "blade"}],
                   "skins": {"default": {"sword": {"blue": {}}}}, "animations": {"cut": {"duration": 2}}})",
               "sword", {MakeAtlas()}, 1, hero);
  EXPECT_EQ(hero.Bones.size(), 4u);
  EXPECT_EQ(hero.Bones[2].Parent, 1);
  EXPECT_NE(hero.DefaultSkin()->Find(3, "blue"), nullptr);
  EXPECT_NE(hero.DefaultSkin()->Find(1, "red"), nullptr);
  EXPECT_EQ(hero.FindClip("cut")->Duration, 2);

  hero.DrawOrder.clear();
  ReadSkeleton(R"({"slots": [{"name": "sword"}, {"name": "palm"}]})", "order", {}, 1, hero);
  EXPECT_EQ(hero.DrawOrder, (std::vector{3, 1}));

  EXPECT_EQ(base->Slots.size(), 3u);
  EXPECT_EQ(base->DefaultSkin()->Find(3, "blue"), nullptr);
}

TEST(SkeletonData, ReadsCbor) {
  const auto bytes = nlohmann::ordered_json::to_cbor(nlohmann::ordered_json::parse(Puppet));
  SkeletonData data;
  ReadSkeleton({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, "puppet", {}, 1, data);
  EXPECT_EQ(data.Bones.size(), 3u);
  EXPECT_EQ(data.FindClip("wave")->Duration, 2);
}

TEST(SkeletonData, ReportsErrorsWithTheirPlace) {
  const struct {
    const char* File;
    const char* Error;
  } cases[] = {
      {"", "broken"},
      {"[]", "isn't an object"},
      {R"({"bones": [{"name": "a", "parent": "b"}]})", "\"a\""},
      {R"({"bones": [{"name": "a", "at": [1]}]})", "\"a\""},
      {R"({"bones": [{"name": "a", "angle": 1e60}]})", "too large"},
      {R"({"slots": [{"name": "s", "bone": "body"}, {"name": "t", "bone": 3}]})", "\"t\""},
      {R"({"skins": {"x": {"palm": {"green": {}}}}})", "there is no sprite \"green\""},
      {R"({"skins": {"x": {"palm": {"red": {"points": [[0, 0, 0, 0]], "triangles": [0, 0, 1]}}}}})",
       "triangles"},
      {R"({"animations": {"jump": {"bones": {"tail": {}}}}})", "tail"},
      {R"({"animations": {"jump": {"bones": {"arm": {"angle": [[1, 0], [1, 0]]}}}}})", "out of order"},
      {R"({"animations": {"jump": {"bones": {"arm": {"angle": [[0, 0, "fast"]]}}}}})", "fast"},
  };
  SkeletonData data = *MakePuppet();
  for (const auto& [file, expected] : cases) {
    try {
      ReadSkeleton(file, "broken", {MakeAtlas()}, 1, data);
      ADD_FAILURE() << file;
    } catch (const std::runtime_error& error) {
      EXPECT_NE(std::string(error.what()).find(expected), std::string::npos) << error.what();
    }
  }
  EXPECT_EQ(data.Slots.size(), 3u);
}

}  // namespace
}  // namespace kelpo
