#include <gmock/gmock.h>

#include <set>

#include "definitions/LevelDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Collector.h"
#include "match/level/DropPositionGenerator.h"
#include "match/level/Match.h"
#include "match/players/Player.h"

namespace kelpo {
namespace {

TEST(Arena, DropsLieAroundTheirOriginWithoutTouching) {
  const Vector2 place{3, -2};
  for (const int count : {0, 1, 3, 7, 20}) {
    const std::vector<Vector2> positions = DropPositionGenerator::Generate(count, place, 0.2f);
    ASSERT_EQ(int(positions.size()), count);
    Vector2 middle;
    for (int i = 0; i < count; ++i) {
      EXPECT_LT(Vector2::Distance(positions[i], place), 1.3f);
      middle += (positions[i] - place) / float(count);
      for (int j = 0; j < i; ++j) EXPECT_GT(Vector2::Distance(positions[i], positions[j]), 0.399f);
    }
    EXPECT_NEAR(middle.Magnitude(), 0, 1e-4f);
  }
}

TEST(Arena, PlayersRespawnFarFromOthersOrWait) {
  TestMatch world;
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.LevelDefs[0].PlayerSpawnZones = {{{-12, 5, 1, 1}, 1}, {{-10, 5, 1, 1}, 1}, {{11, -6, 1, 1}, 1}};
  });
  auto& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& first = world.Join(1);
  Player& second = world.Join(2);
  first.SpawnAt({-11, 6});
  match.StartMatch();
  world.Run(2900ms);
  EXPECT_TRUE(second.IsDead);
  world.Run(200ms);
  EXPECT_LT(Vector2::Distance(second.ServerPosition(), {11.5f, -5.5f}), 1);

  Player& third = world.Join(3);
  world.Run(1s);
  EXPECT_TRUE(third.IsDead);
  second.Kill(nullptr);
  world.Run(200ms);
  EXPECT_FALSE(third.IsDead);
}

TEST(Arena, NobodyAppearsInTheFence) {
  TestMatch world;
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    const auto widen = [](auto& zones) {
      for (auto& zone : zones) zone.SpawnArea = {-2, 5, 4, 4};  // the fence begins at 7
    };
    widen(it.LevelDefs[0].PlayerSpawnZones);
    widen(it.LevelDefs[0].EnemySpawnZones);
    widen(it.LevelDefs[0].CollectorSpawnZones);
  });
  auto& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& player = world.Join(1);
  match.StartMatch();
  const auto expectInside = [](const auto& actors) {
    for (const Actor* actor : actors)
      EXPECT_TRUE(actor->IsDead || actor->Position().y < 7) << actor->ToString();
  };
  for (int life = 1; life <= 10; ++life) {
    world.Run(4s);
    ASSERT_EQ(player.Incarnation, life);
    expectInside(world.Domain.All<Player>());
    expectInside(world.Domain.All<Enemy>());
    expectInside(world.Domain.All<Collector>());
    player.Kill(nullptr);
  }
}

// The name of its EnemyViewDef decides an enemy's class. With an unknown name, it would be a plain Enemy.
TEST(Arena, HasEnemiesOfEveryClass) {
  std::set<const TypeDescriptor*> made;
  for (const LevelDef& level : UsePlayableSet().LevelDefs) {
    TestMatch world;
    const auto& match = world.Add<Match>([&](Match& it) { it.LocationId = level.Id; });
    for (const Enemy* enemy : match.GetAll<Enemy>()) made.insert(Types().Find(typeid(*enemy)));
  }
  for (const TypeDescriptor* type : Types().GetAllDerivedFrom(TypeOf<Enemy>()))
    EXPECT_TRUE(made.contains(type)) << "No enemy is a " << type->Name();
}

}  // namespace
}  // namespace kelpo
