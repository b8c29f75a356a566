#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "client/contexts/PlayerDescriptor.h"
#include "definitions/BackPackDef.h"
#include "definitions/SkinDef.h"
#include "definitions/WeaponDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/skeleton/SkeletonReader.h"
#include "engine/stage/SceneObject.h"
#include "resources/fixtures/GameResources.h"
#include "skeletons/FrameSkippingManager.h"
#include "skeletons/PlayerRigWidget.h"
#include "skeletons/RigSkeletonManager.h"
#include "skeletons/SkeletonGraphicFitter.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;

class RigSkeletonTest : public testing::Test {
 protected:
  static auto Hero(const SkinDef& skin, const WeaponDef& weapon, const WeaponDef& ultimate,
                   const BackPackDef& bag, RigSkeletonType type = RigSkeletonType::FrontAndBack,
                   bool isForUI = false) {
    const PlayerDescriptor player{&*BaseDataFacade::Instance().PlayerDef, &weapon, &ultimate, &bag, &skin};
    return PlayerRigSkeletonDescriptor::FromDescription(player, type, isForUI);
  }

  const BaseDataFacade& Definitions = UsePlayableSet();
  Stage TheStage;
  GameResources Resources{TheStage};
  RigSkeletonManager Skeletons{Resources.Manager, TheStage.Routines()};
  TestLog Log;
};

TEST_F(RigSkeletonTest, DressesHeroesInEveryItem) {
  std::vector<std::shared_ptr<const RigSkeleton>> heroes;
  std::vector<Disposable> held;
  const auto load = [&](const auto& descriptor) {
    held.push_back(Skeletons.Load(descriptor, [&](const auto& hero) { heroes.push_back(hero); }));
  };
  const WeaponDef& pistol = *Definitions.WeaponDefs.begin();
  const SkinDef& kid = *Definitions.SkinDefs.begin();
  const BackPackDef& bag = *Definitions.BackPackDefs.begin();
  for (const WeaponDef& weapon : Definitions.WeaponDefs) load(Hero(kid, pistol, weapon, bag));
  for (const WeaponDef& weapon : Definitions.WeaponDefs) load(Hero(kid, weapon, pistol, bag));
  for (const SkinDef& skin : Definitions.SkinDefs) load(Hero(skin, pistol, pistol, bag));
  for (const BackPackDef& other : Definitions.BackPackDefs) load(Hero(kid, pistol, pistol, other));
  Resources.Wait([&] { return heroes.size() == held.size(); });
  EXPECT_EQ(heroes.size(), held.size());
  EXPECT_THAT(Log.Lines(), IsEmpty());

  SceneObject& object = TheStage.Add("Hero");
  auto& animation = object.Add<SkeletonAnimation>();
  for (const auto& hero : heroes) {
    hero->Front->ApplyTo(animation);
    EXPECT_GT(animation.Skeleton().Bounds().height, 1);
    hero->Back->ApplyTo(animation);
    EXPECT_GT(animation.Skeleton().Bounds().height, 1);
  }
}

TEST_F(RigSkeletonTest, SharesSkeletonData) {
  const auto walker = StaticRigSkeletonDescriptor::FromResourceId("rigs_enemies_Walker_body");
  EXPECT_EQ(Skeletons.TryCreateNow(walker), nullptr);
  std::vector<std::shared_ptr<const RigSkeleton>> taken;
  const auto take = [&](const auto& skeleton) { taken.push_back(skeleton); };
  const Disposable first = Skeletons.Load(walker, take), second = Skeletons.Load(walker, take);
  {
    const Disposable givenUp = Skeletons.Load(walker, take);
  }
  const auto runner = StaticRigSkeletonDescriptor::FromResourceId("rigs_enemies_runner_body");
  {
    const Disposable givenUpBeforeItBegins = Skeletons.Load(runner, take);
  }
  Resources.Wait([&] { return !taken.empty(); });
  ASSERT_EQ(taken.size(), 2u);
  const Disposable third = Skeletons.Load(walker, take);
  ASSERT_EQ(taken.size(), 3u);
  EXPECT_EQ(taken[0]->Front->Data, taken[2]->Front->Data);

  bool hasFailed = false;
  const Disposable none =
      Skeletons.Load(StaticRigSkeletonDescriptor::FromResourceId("none"), take, [&] { hasFailed = true; });
  Resources.Wait([&] { return hasFailed; });
  EXPECT_TRUE(hasFailed);
  EXPECT_FALSE(Resources.Manager.IsCached(runner->Resources.front()));
}

TEST_F(RigSkeletonTest, PlaysOnACanvas) {
  SceneObject& place = TheStage.Add("Hero");
  place.Add<RectTransform>().SizeDelta = {400, 300};
  auto& widget = place.Add<PlayerRigWidget>();
  widget.FrontAnimationSequence = {"start_menu_jump", "unheard of", "start_menu_idle2"};
  const auto hero = Hero(*Definitions.SkinDefs.begin(), Definitions.WeaponDefs.First("Pistol"),
                         Definitions.WeaponDefs.First("Minigun"), *Definitions.BackPackDefs.begin());
  const Disposable held = Skeletons.Load(hero, [&](const auto& it) { widget.SkeletonBuilderResult = it; });
  Resources.Wait([&] { return widget.SkeletonBuilderResult() != nullptr; });

  auto& front = *place.Find("Front/Skeleton")->Get<SkeletonAnimation>();
  EXPECT_TRUE(front.State().Current(0)->Shows("start_menu_jump"));
  for (int i = 0; i < 60; ++i) TheStage.RunFrame(50ms);
  EXPECT_TRUE(front.State().Current(0)->Shows("start_menu_idle2"));
  EXPECT_TRUE(front.State().Current(0)->IsLooping);
  const auto shown = [&](const char* slot) {
    const Attachment* attachment = front.Skeleton().Shown(front.Data->FindSlot(slot));
    return attachment != nullptr ? attachment->Name : "";
  };
  EXPECT_THAT(shown("front_range"), HasSubstr("pistol_side"));
  EXPECT_THAT(shown("range_on_back"), HasSubstr("minigun_on_back"));
  widget.FrontAnimationName = "start_menu_look";
  EXPECT_TRUE(front.State().Current(0)->Shows("start_menu_look"));

  widget.ShowBack = true;
  EXPECT_FALSE(front.Owner().IsActiveInTree());
  EXPECT_TRUE(place.Find("Back/Skeleton")->IsActiveInTree());
  widget.SkeletonBuilderResult = nullptr;
  EXPECT_FALSE(front.HasData());
}

TEST(SkeletonGraphicFitter, FitsIntoTheParentsRectangle) {
  RegisterEngineComponents();
  Stage stage;
  SceneObject& room = stage.Add("Room");
  room.Add<RectTransform>().SizeDelta = {100, 20};
  SceneObject& graphic = room.AddChild("Graphic");
  graphic.Add<RectTransform>();
  const auto data = std::make_shared<SkeletonData>();
  const auto atlas = SpriteAtlas::Read(R"({"sprites": {"a": {"area": [0, 0, 4, 2], "pivot": [0.25, 0]}}})",
                                       std::make_shared<Texture>(Image(4, 2)), "a");
  ReadSkeleton(R"({"bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b", "attachment": "a"}],
                   "skins": {"default": {"s": {"a": {}}}}})",
               "a", {atlas}, 1, *data);
  graphic.Add<SkeletonAnimation>().Data = data;
  auto& fitter = graphic.Add<SkeletonGraphicFitter>();
  stage.RunFrame(16ms);
  EXPECT_EQ(fitter.Pivot, Vector2(0.25f, 0));
  EXPECT_EQ(fitter.Scale, 10);
  room.Get<RectTransform>()->SizeDelta = {100, 100};
  stage.RunFrame(16ms);
  EXPECT_EQ(fitter.Scale, 25);
}

// Counts how many of ten skeletons skip a frame, after frames of different lengths.
TEST(FrameSkippingManager, SkipsMoreSkeletonsWhenFramesAreLong) {
  Stage stage;
  auto& manager = stage.Add("Manager").Add<FrameSkippingManager>();
  std::vector<SkeletonAnimation*> all;
  for (int i = 0; i < 10; ++i) {
    all.push_back(&stage.Add("Figure").Add<SkeletonAnimation>());
    manager.RegisterRenderer(*all.back());
  }
  const auto resting = [&](TimeSpan frame, int count) {
    std::set<SkeletonAnimation*> rested;
    for (int i = 0; i < count; ++i) {
      stage.RunFrame(frame);
      for (SkeletonAnimation* it : all) {
        if (it->SkipsFrame) rested.insert(it);
      }
    }
    return rested.size();
  };
  EXPECT_EQ(resting(33ms, 20), 0u);
  EXPECT_EQ(resting(40ms, 7), 5u);
  EXPECT_EQ(resting(50ms, 20), 10u);
  all.back()->SetEnabled(false);
  EXPECT_EQ(resting(33ms, 2), 9u);
  resting(16ms, 10);
  EXPECT_EQ(resting(16ms, 2), 0u);
}

}  // namespace
}  // namespace kelpo
