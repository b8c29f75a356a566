#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/Timer.h"
#include "match/perks/Trap.h"
#include "match/perks/Wall.h"
#include "presentation/arena/ArenaLight.h"
#include "presentation/arena/ArenaView.h"
#include "presentation/arena/EnvironmentRigView.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "presentation/things/TrapView.h"
#include "presentation/things/WallView.h"
#include "support/TestLog.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

// An arena without players' actions. Records the sounds of traps and walls.
class ArenaTest : public testing::Test {
 protected:
  ArenaTest() {
    auto& events = _stage.The<GameEventBus>();
    events
        .Subscribe<GameViewEventSkillActivate>(
            [this](const GameViewEventSkillActivate& it) { _heard += it.Postfix + " "; })
        .AddTo(_listening);
    events
        .Subscribe<GameViewEventSkillDeactivate>(
            [this](const GameViewEventSkillDeactivate& it) { _heard += "-" + it.Postfix + " "; })
        .AddTo(_listening);
    _match.Run(200ms);
  }
  ~ArenaTest() override { EXPECT_THAT(_log.Complaints(), testing::IsEmpty()); }

  template <typename T>
  T* Seen() {
    const auto all = _match.Client.World.Domain.All<T>();
    return all.empty() ? nullptr : all.front();
  }

  TestLog _log;
  const ChangedPlayableSet _set{[](DefinitionsDto& it) {
    for (EnemySettings& enemies : it.EnemySettingsDefs) enemies.MaxEnemies = 0;
    // With half as many pixels at half the resolution, the ground keeps its size.
    it.CommonSettings->SpritePixelsPerUnit /= 2;
    for (LevelDef& level : it.LevelDefs) level.HugeBackgroundOriginalSize *= 0.5f;
    for (TrapDef& trap : it.TrapDefs) {
      if (trap.Name == "FirePuddle") trap.ActivateSound = "";
      if (trap.Name == "FrostPuddle") trap.DeactivateSound = "Thaw";
    }
  }};
  Stage _stage;
  WatchedMatch _match{_stage, 1, true};
  std::string _heard;
  CompositeDisposable _listening;
};

TEST(Arena, LacksOnlyObjectsWithoutPicture) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (LevelDef::ObjectOnLevel& object : it.LevelDefs[0].Objects) {
      if (object.DefName == "Path") object.DefName = "Cake";
    }
  });
  Stage stage;
  WatchedMatch match(stage, 1, true);
  match.Run(190ms);
  const auto arenas = match.Client.World.Domain.All<ArenaView>();
  ASSERT_EQ(arenas.size(), 1U);
  EXPECT_NE(arenas.front()->Object().Find("Lamp"), nullptr);
}

TEST(Arena, ShowsTheGroundInItsSize) {
  const auto sizeWith = [](const std::function<void(DefinitionsDto&)>& change) {
    const ChangedPlayableSet set(change);
    Stage stage;
    WatchedMatch match(stage, 1, true);
    match.Run(190ms);
    const auto arenas = match.Client.World.Domain.All<ArenaView>();
    return arenas.at(0)->Object().Find("Ground")->Get<Renderer>()->Bounds().Size();
  };
  const auto withoutSettings = [](DefinitionsDto& it) {
    it.CommonSettings.reset();
    it.LevelDefs[0].HugeBackgroundOriginalSize = {2800, 2800};
  };
  EXPECT_EQ(sizeWith(withoutSettings), Vector2(10, 10));
  const auto withoutSize = [](DefinitionsDto& it) { it.LevelDefs[0].HugeBackgroundOriginalSize = {}; };
  EXPECT_EQ(sizeWith(withoutSize), Vector2(28, 16));
}

TEST_F(ArenaTest, ShowsAllObjectsOfTheLevel) {
  SceneObject& arena = Seen<ArenaView>()->Object();
  const LevelDef& level = BaseDataFacade::Instance().LevelDefs[1];
  EXPECT_EQ(arena.Find("Ground")->Get<Renderer>()->Bounds(), level.Rect);

  std::vector<std::pair<std::string, Vector2>> placed, shown;
  for (const LevelDef::ObjectOnLevel& it : level.Objects) {
    if (it.Type != ObjectType::Obstacle) placed.emplace_back(it.DefName, it.Position);
  }
  std::vector<Rect> fog;
  for (const auto& child : arena.Children()) {
    if (child->Name() == "BorderFog")
      fog.push_back(child->Get<Renderer>()->Bounds());
    else if (child->Name() != "Ground")
      shown.emplace_back(child->Name(), child->Transform().FlatPosition());
  }
  EXPECT_GT(placed.size(), 5U);
  EXPECT_EQ(shown, placed);
  for (const Vector2 edge :
       {Vector2(-14, 0), Vector2(14, 0), Vector2(0, 8), Vector2(0, -8), Vector2(-19, -13)})
    EXPECT_TRUE(std::ranges::any_of(fog, [edge](const Rect& it) { return it.Contains(edge); }));
}

TEST(ArenaView, HasNeighboursOnlyInTheTutorial) {
  const TestLog log;
  for (const auto& [location, count] : {std::pair(1, 0U), std::pair(7, 10U)}) {
    Stage stage;
    WatchedMatch match(stage, location);
    match.RunFrame(200ms);
    EXPECT_EQ(match.Client.World.Domain.All<EnvironmentRigView>().size(), count);
  }
  EXPECT_THAT(log.Complaints(), testing::IsEmpty());
}

TEST_F(ArenaTest, IsBrighterNearLamps) {
  const LevelDef& level = BaseDataFacade::Instance().LevelDefs[1];
  const auto lamp = std::ranges::find(level.Objects, "Lamp", &LevelDef::ObjectOnLevel::DefName);
  const ArenaLight light(level);
  const auto brightness = [&](Vector2 at) { return light(at).Grayscale(); };
  EXPECT_GT(brightness(lamp->Position), brightness(lamp->Position + Vector2(0, 4)) + 0.2f);
}

TEST_F(ArenaTest, TrapsFadeOut) {
  Trap::Spawn(*_match.Online.Server.Domain.Get<Match>(), "FrostPuddle", {5, 3}, nullptr, 1000);
  _match.Run(500ms);
  ASSERT_NE(Seen<TrapView>(), nullptr);
  EXPECT_EQ(Seen<TrapView>()->Place().FlatPosition(), Vector2(5, 3));
  _match.Run(650ms);
  EXPECT_EQ(Seen<Trap>(), nullptr);
  EXPECT_NE(Seen<TrapView>(), nullptr);
  EXPECT_EQ(_heard, "FrostPuddle ");
  _match.Run(600ms);
  EXPECT_EQ(Seen<TrapView>(), nullptr);

  Trap::Spawn(*_match.Online.Server.Domain.Get<Match>(), "FirePuddle", {5, 3}, nullptr);
  _match.Run(5s);
  EXPECT_EQ(_heard, "FrostPuddle -Thaw ");
}

TEST_F(ArenaTest, WallsGrowAndSinkAgain) {
  _match.Online.Server.Add<Wall>([](Wall& it) {
    it.Position = Vector2(5, 3);
    it.Radius = 1.5f;
    it.Timer->Start(1500ms);
  });
  const auto height = [this] {
    const auto& parts = Seen<WallView>()->Object().Children();
    EXPECT_EQ(parts.size(), 40U);
    return parts.front()->Transform().LocalScale->y;
  };
  _match.Run(200ms);
  EXPECT_LT(height(), 1);
  _match.Run(500ms);
  EXPECT_EQ(height(), 1);
  EXPECT_EQ(Seen<WallView>()->Object().Children().front()->Transform().FlatPosition(), Vector2(6.5f, 3));
  _match.Run(700ms);
  EXPECT_LT(height(), 1);
  _match.Run(400ms);
  EXPECT_EQ(Seen<WallView>(), nullptr);
  EXPECT_EQ(_heard, "Wall -Wall ");
}

}  // namespace
}  // namespace kelpo
