#include <gmock/gmock.h>

#include <algorithm>

#include "definitions/TutorialPlaces.h"
#include "definitions/fixtures/PlayableSet.h"
#include "foundation/Polygon.h"

// Every level must be playable. After a change of content/definitions, these tests tell what is wrong.

namespace kelpo {
namespace {

using testing::IsEmpty;

Polygon PlacedPolygon(const LevelDef::ObjectOnLevel& object) {
  Polygon placed;
  for (const Vector2 point : BaseDataFacade::Instance().ObstacleDefs[object.DefId].Polygon->Points) {
    placed.Points.push_back(Vector2::Rotate(point * object.Scale, object.Rotation) + object.Position);
  }
  return placed;
}

float Distance(Vector2 point, const Polygon& polygon) {
  float nearest = Mathf::Infinity;
  bool isInside = true;
  for (std::size_t i = 0; i < polygon.Points.size(); ++i) {
    const Vector2 from = polygon.Points[i];
    const Vector2 side = polygon.Points[(i + 1) % polygon.Points.size()] - from;
    const float along = Mathf::Clamp01(Vector2::Dot(point - from, side) / side.SqrMagnitude());
    nearest = std::min(nearest, Vector2::Distance(point, from + side * along));
    isInside = isInside && Vector2::Dot(Vector2::Perpendicular(side), point - from) < 0;
  }
  return isInside ? 0 : nearest;
}

// Finds the places that a player can walk to from a starting point, on a grid of 0.1 units.
class Walk {
 public:
  Walk(const LevelDef& level, Vector2 start, const std::vector<Polygon>& gates = {})
      : _level(level.Rect), _columns(static_cast<int>(level.Rect.width * 10) + 1) {
    std::vector<Polygon> obstacles = gates;
    for (const auto& object : level.Objects) {
      if (object.Type == ObjectType::Obstacle) obstacles.push_back(PlacedPolygon(object));
    }
    _isFree.resize(_columns * (static_cast<std::size_t>(level.Rect.height * 10) + 1), true);
    for (const Polygon& obstacle : obstacles) Block(obstacle);

    _isReached.resize(_isFree.size());
    std::vector<int> open{CellOf(start)};
    while (!open.empty()) {
      const int cell = open.back();
      open.pop_back();
      if (!_isFree[cell] || _isReached[cell]) continue;
      _isReached[cell] = true;
      const int column = cell % _columns;
      const int last = static_cast<int>(_isFree.size()) - _columns;
      if (column == 0 || column == _columns - 1 || cell < _columns || cell >= last) {
        _leavesLevel = true;
        continue;
      }
      for (const int step : {-1, 1, -_columns, _columns}) open.push_back(cell + step);
    }
  }

  bool Reaches(Vector2 point) const { return _isReached[CellOf(point)]; }
  bool LeavesLevel() const { return _leavesLevel; }

 private:
  static constexpr float PlayerRadius = 0.3f;

  int CellOf(Vector2 point) const {
    const Vector2 cell = (point - _level.Min()) * 10;
    return Mathf::RoundToInt(cell.y) * _columns + Mathf::RoundToInt(cell.x);
  }

  void Block(const Polygon& obstacle) {
    const Rect near = obstacle.GetBoundingBox().Expand({PlayerRadius, PlayerRadius});
    for (std::size_t cell = 0; cell < _isFree.size(); ++cell) {
      const Vector2 point = _level.Min() + Vector2{static_cast<float>(cell % _columns) * 0.1f,
                                                   static_cast<float>(cell / _columns) * 0.1f};
      if (near.Contains(point) && Distance(point, obstacle) <= PlayerRadius) _isFree[cell] = false;
    }
  }

  Rect _level;
  int _columns;
  std::vector<bool> _isFree;
  std::vector<bool> _isReached;
  bool _leavesLevel = false;
};

class PlayableLevels : public testing::Test {
 protected:
  const BaseDataFacade& defs = UsePlayableSet();
};

TEST_F(PlayableLevels, EveryLevelCanBePlayed) {
  for (const LevelDef& level : defs.LevelDefs) {
    SCOPED_TRACE(level.Id);
    EXPECT_GT(level.MatchStartCountdownInSeconds, 0);
    EXPECT_THAT(level.PlayerSpawnZones, testing::Not(IsEmpty()));

    const auto isAtStart = [](const auto& c) { return c.SpawnAfterFillCount < 1 && c.SpawnAfterSeconds < 1; };
    const auto isShared = [](const auto& zone) { return zone.CollectorId < 0; };
    EXPECT_LE(std::count_if(level.Collectors.begin(), level.Collectors.end(), isAtStart),
              std::count_if(level.CollectorSpawnZones.begin(), level.CollectorSpawnZones.end(), isShared))
        << "more collectors than zones for them";

    const Walk walk(level, level.PlayerSpawnZones.at(0).SpawnArea.Center());
    EXPECT_FALSE(walk.LeavesLevel()) << "there is a gap in the border";
    const auto expectFree = [&](const auto& zones, const char* kind) {
      for (const auto& [area, _] : zones) {
        for (const Vector2 corner :
             {area.Min(), area.Max(), Vector2{area.x, area.YMax()}, Vector2{area.XMax(), area.y}}) {
          EXPECT_TRUE(walk.Reaches(corner)) << kind << area.ToString() << " has an unreachable corner";
        }
      }
    };
    expectFree(level.PlayerSpawnZones, "player zone ");
    expectFree(level.EnemySpawnZones, "enemy zone ");
    expectFree(level.CollectorSpawnZones, "collector zone ");

    const EnemySettings& enemies = defs.EnemySettingsDefs[level.Id];
    EXPECT_GT(enemies.MaxEnemies, 0);
    for (const auto size :
         {EnemySpawnZoneSize::Small, EnemySpawnZoneSize::Medium, EnemySpawnZoneSize::Large}) {
      EXPECT_GT(enemies.GetSpawnZoneCapacity(size), 0);
    }
    for (const auto& type : enemies.EnemyTypes) {
      EXPECT_GT(type.Weight, 0) << type.Name;
      for (const auto& kind : type.SubTypes) {
        EXPECT_GT(kind.Weight, 0) << kind.Name;
        EXPECT_EQ(kind.Name == "Skill-Black", kind.EnemyViewDef().Name == "Black") << kind.Name;
        for (const auto& item : kind.ChestDef().Items) {
          EXPECT_TRUE(defs.StuffDefs[item.StuffId].Is(StuffTypeCode::Loot)) << kind.ChestDef().Name;
        }
      }
    }
  }
}

// Some friends meet every evening, others once a week.
TEST_F(PlayableLevels, TheArenaChangesFromDayToDayAndFromWeekToWeek) {
  const auto& arenas = defs.ScheduleLocationDefs->LocationIds;
  for (std::size_t day = 0; day < arenas.size(); ++day) {
    EXPECT_NE(arenas[day], arenas[(day + 1) % arenas.size()]) << "day " << day;
    EXPECT_NE(arenas[day], arenas[(day + 7) % arenas.size()]) << "day " << day;
  }
}

// A player can respawn in a zone if all living players are farther from its centre than its width plus 3. A
// living player must not block more than one zone, so that three others always leave some of the five free.
TEST_F(PlayableLevels, ScheduledLevelsLetPlayersRespawn) {
  for (const int id : defs.ScheduleLocationDefs->LocationIds) {
    const auto& zones = defs.LevelDefs[id].PlayerSpawnZones;
    EXPECT_GE(zones.size(), 5u);
    for (std::size_t a = 0; a < zones.size(); ++a) {
      for (std::size_t b = 0; b < a; ++b) {
        const float blocked = zones[a].SpawnArea.width + zones[b].SpawnArea.width + 6;
        EXPECT_GT(Vector2::Distance(zones[a].SpawnArea.Center(), zones[b].SpawnArea.Center()), blocked)
            << "level " << id << ", zones " << a << " and " << b;
      }
    }
  }
}

// Enemies appear only near players. No enemy zone may be so close to a player zone that enemies appear before
// the player has moved.
TEST_F(PlayableLevels, ScheduledLevelsHaveNoEnemiesNearPlayerSpawns) {
  const Vector2 near = defs.CommonSettings->EnemyBehaviour->EnemySpawnBorderSize * 0.5f;
  for (const int id : defs.ScheduleLocationDefs->LocationIds) {
    for (const auto& players : defs.LevelDefs[id].PlayerSpawnZones) {
      for (const auto& enemies : defs.LevelDefs[id].EnemySpawnZones) {
        EXPECT_FALSE(players.SpawnArea.Expand(near).Intersect(enemies.SpawnArea))
            << "level " << id << ": enemies of " << enemies.SpawnArea.ToString() << " come at once to "
            << players.SpawnArea.ToString();
      }
    }
  }
}

TEST_F(PlayableLevels, ScheduledLevelsGetHarder) {
  for (const int id : defs.ScheduleLocationDefs->LocationIds) {
    const auto& multipliers = defs.EnemySettingsDefs[id].WaveMultipliers;
    EXPECT_TRUE(std::is_sorted(multipliers.begin(), multipliers.end())) << "level " << id;
    EXPECT_GT(multipliers.back(), multipliers.front()) << "level " << id;
  }
}

TEST_F(PlayableLevels, TheTutorialHasEverythingThatItsScriptUses) {
  const LevelDef& level = defs.LevelDefs[TutorialLevel];
  EXPECT_LT(level.PlayerSpawnZones.at(0).SpawnArea.XMax(), -12.5f);
  EXPECT_THAT(level.EnemySpawnZones, IsEmpty());

  const CollectorInfo& collector = level.Collectors.at(0);
  EXPECT_GE(collector.Capacity, 4);
  EXPECT_EQ(collector.SpawnAfterFillCount, 99) << "only the script may bring it";
  EXPECT_TRUE(std::ranges::any_of(level.CollectorSpawnZones, [](const auto& zone) {
    return zone.CollectorId < 0 && std::abs(zone.SpawnArea.Center().x - 12) < 1;
  }));

  const EnemySettings& enemies = defs.EnemySettingsDefs[TutorialLevel];
  for (const auto& [type, kind] : {std::pair{1, 1}, {1, 2}, {2, 3}, {3, 1}, {3, 2}}) {
    EXPECT_NO_THROW(enemies.GetEnemySubType(type, kind)) << type << ", " << kind;
  }
  for (const auto& type : enemies.EnemyTypes) EXPECT_FALSE(type.MultiWave) << type.Name;

  const WeaponDef& standard = defs.WeaponDefs[items::Pistol];
  const WeaponDef& ultimate = defs.WeaponDefs[items::Minigun];
  EXPECT_TRUE(!standard.IsUltimate && !standard.SkeletonDescription->IsMelee);
  EXPECT_TRUE(ultimate.IsUltimate && !ultimate.SkeletonDescription->IsMelee);
  EXPECT_TRUE(defs.SkinDefs.Contains(items::Rival));

  const auto isVisible = [](const auto& item) { return !item.IsHiddenInArsenal; };
  const auto& all = kelpo::PlayableSet();
  EXPECT_GE(std::count_if(all.PerkDefs.begin(), all.PerkDefs.end(), isVisible), 2);
  EXPECT_TRUE(std::ranges::any_of(all.BackPackDefs, isVisible));
}

// While players unload their kelpos, a hint tells them to wait there. The next hint comes when they are less
// than 5 away from the rival. If they had to walk there first, nothing would tell them.
TEST_F(PlayableLevels, TheTutorialsRivalIsNearItsCollector) {
  constexpr float UnloadingDistance = 1;
  for (const auto& zone : defs.LevelDefs[TutorialLevel].CollectorSpawnZones) {
    const Rect& area = zone.SpawnArea;
    for (const Vector2 corner : {area.Min(), Vector2{area.Min().x, area.Max().y}})
      EXPECT_LT(Vector2::Distance(corner, TutorialPlaces::Opponent) + UnloadingDistance, 5)
          << corner.ToString();
  }
}

// The tutorial's script closes one gate behind the player and one in front, and opens both later.
TEST_F(PlayableLevels, TheTutorialsGatesBlockTheWay) {
  using Places = TutorialPlaces;
  const LevelDef& level = defs.LevelDefs[TutorialLevel];
  const Walk open(level, Places::Kelpos[0]);
  for (const Vector2 place : {Places::Pistol, Places::Walker, Places::Runner, Places::UltimateRoom,
                              Places::Minigun, Places::BigEnemy, Places::VanDoor}) {
    EXPECT_TRUE(open.Reaches(place)) << place.ToString();
  }
  const Walk shut(level, Places::Pistol, {Polygon{Places::FirstDoor}, Polygon{Places::SecondDoor}});
  EXPECT_FALSE(shut.Reaches(Places::Kelpos[0]));
  EXPECT_FALSE(shut.Reaches(Places::VanDoor));
}

}  // namespace
}  // namespace kelpo
