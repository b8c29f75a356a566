#include "server/CheckContent.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <ranges>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

#include "catalogue/ResourceCatalogue.h"
#include "definitions/BackPackDef.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/DefValidators.h"
#include "definitions/EnemyViewDef.h"
#include "definitions/LevelDef.h"
#include "definitions/MatchResources.h"
#include "definitions/ObstacleDef.h"
#include "definitions/PerkDef.h"
#include "definitions/ScheduleLocationDefs.h"
#include "definitions/SkinDef.h"
#include "definitions/TrapDef.h"
#include "definitions/WeaponDef.h"
#include "foundation/LogManager.h"
#include "machine/Files.h"
#include "match/PhysicsHelpers.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/perks/PerkBase.h"
#include "match/players/Player.h"
#include "physics/QuibWorld.h"
#include "server/BotMaker.h"
#include "server/GameServer.h"

namespace kelpo {
namespace {

std::set<int> ScheduledLevels() {
  const auto& schedule = BaseDataFacade::Instance().ScheduleLocationDefs->LocationIds;
  return {schedule.begin(), schedule.end()};
}

// A client loads the pictures and sounds of its matches before the first screen. If it doesn't find one, it
// only tells its player to check the connection. Players whose skin, weapon or backpack has no picture are
// invisible.
void CheckResources(const std::filesystem::path& folder) {
  const auto files = CatalogueFiles::Read(ReadBytes(folder / "master" / CatalogueFiles::Archive));
  std::set<std::string_view> known;
  for (const LogicalFile& file : files.LogicalFiles) known.insert(file.ResourceId);

  const BaseDataFacade& definitions = BaseDataFacade::Instance();
  std::vector<std::string> needed = MatchResources(definitions.LevelDefs[TutorialLevel], true).All();
  for (const int level : ScheduledLevels()) {
    for (std::string& id : MatchResources(definitions.LevelDefs[level], false).All())
      needed.push_back(std::move(id));
  }
  for (const SkinDef& skin : definitions.SkinDefs) needed.push_back(skin.Skeleton());
  for (const WeaponDef& weapon : definitions.WeaponDefs)
    needed.push_back(weapon.SkeletonDescription->Skeleton());
  for (const BackPackDef& bag : definitions.BackPackDefs)
    needed.push_back(bag.SkeletonDescription->Skeleton());
  for (const std::string& id : needed) {
    if (known.contains(id)) continue;
    throw std::invalid_argument(
        fmt::format("There is no picture or sound {}. Is its name in the definitions misspelt?", id));
  }
}

void CheckPerks() {
  const auto classes = PerkBase::Classes();
  for (const PerkDef& perk : BaseDataFacade::Instance().PerkDefs) {
    if (classes.contains(perk.Name)) continue;
    throw std::invalid_argument(fmt::format("Item {}: there is no perk with the Name \"{}\", only {}",
                                            perk.Id, perk.Name, fmt::join(std::views::keys(classes), ", ")));
  }
}

// A body is solid only where all of its edges have their inner side. This returns false if a part of the
// outline isn't: behind a dent, or everywhere if the points aren't clockwise.
bool IsSolid(const QuibBody& body) {
  constexpr float Tolerance = 0.1f;  // a third of a player's radius
  const auto& outline = static_cast<const QuibPolygon&>(*body.Shapes().front());
  return std::ranges::all_of(outline.Axes(), [&](const physics::Axis& edge) {
    return std::ranges::all_of(outline.Vertices(),
                               [&](Vector2 point) { return edge.DistanceTo(point) < Tolerance; });
  });
}

// Without this check, players would walk through some obstacles, and errors in a match wouldn't say whose
// outline is too small for physics.
void CheckOutlines() {
  const std::unique_ptr<QuibWorld> world = CreatePhysicsWorld();
  const auto check = [&](const std::string& name, const Polygon& outline, bool isStatic) {
    bool isSolid = false;
    try {
      isSolid = IsSolid(CreatePolygonBody(*world, nullptr, isStatic, {}, outline, false));
    } catch (const std::exception&) {  // it has no area
    }
    if (isSolid) return;
    throw std::invalid_argument(
        name + ": its outline is too small for a match, or has a dent, or its points aren't clockwise");
  };
  const BaseDataFacade& definitions = BaseDataFacade::Instance();
  for (const ObstacleDef& obstacle : definitions.ObstacleDefs)
    check(fmt::format("Obstacle {}", obstacle.Id), *obstacle.Polygon, true);
  for (const EnemyViewDef& enemy : definitions.EnemyViewDefs)
    check(fmt::format("EnemyView {}", enemy.Id), *enemy.Polygon, false);
  const float foam = definitions.CommonSettings->FoamBlaster->MinRadius;
  check(fmt::format("CommonSettings.FoamBlaster.MinRadius {}", foam), {CreateCirclePoly(foam, 6)}, false);
  for (const TrapDef& trap : definitions.TrapDefs) {
    Polygon outline = *trap.Polygon;
    const Vector2 scale = trap.Size / outline.GetBoundingBox().Size();
    for (Vector2& point : outline.Points) point = point * scale;
    check(fmt::format("Trap {}", trap.Id), outline, false);
  }
}

bool IsInProgress(const MatchHost& match) {
  return match.World().Domain.Get<Match>()->State == MatchState::InProgress;
}

// Lets the players of a match that has begun come into its arena. Throws if nobody can play there.
void LetPlayersIn(MatchHost& match, int level) {
  constexpr int ShortestTry = 20, LongestWait = 100;  // ticks
  const Domain& world = match.World().Domain;
  const auto isWaiting = [](const Player* it) { return it->Incarnation == 0; };
  const auto players = std::ssize(world.All<Player>());
  auto waiting = players;
  for (int i = 0; i < (waiting > 0 ? LongestWait : ShortestTry); ++i) {
    match.Tick();
    if (!IsInProgress(match)) return;  // some levels have very short matches
    waiting = std::ranges::count_if(world.All<Player>(), isWaiting);
  }
  if (waiting == players) throw std::runtime_error("No player gets into the arena");
  const Arena& arena = *world.Get<Match>()->Arena;
  const auto isInside = [&](const Player* it) {
    return !isWaiting(it) && arena.CanStandAt(it->StartPosition);
  };
  if (std::ranges::none_of(world.All<Player>(), isInside))
    throw std::runtime_error("All players start outside of the arena, or in an obstacle");
  if (waiting == 0) return;
  Warn(LogOf<GameServer>(), fmt::format("Level {}: {} of {} players can't start until the others are far "
                                        "away. Add PlayerSpawnZones, or make them narrower",
                                        level, waiting, players));
}

// Lets four bots begin a match, and ends it. Throws if that fails.
void TryLevel(GameServer& server, int level) {
  constexpr int LongestCountdown = 3000;  // ticks
  BotMaker maker;
  std::vector<UserProfileEntry> bots{maker.Make({{Economy::NewProfile(1, "", server.WallClock.Now())}})};
  while (bots.size() < 4) bots.push_back(maker.Make(bots));

  MatchHost match(server, bots, level);
  match.Build();
  match.Tick();
  for (int i = 0; i < LongestCountdown && !IsInProgress(match); ++i) match.Tick();
  if (IsInProgress(match)) {
    LetPlayersIn(match, level);
  } else if (!match.IsOver()) {
    throw std::runtime_error("Its match doesn't begin within 5 minutes");
  }
  match.Finish();
}

}  // namespace

void CheckContent(const std::filesystem::path& resources) {
  ValidateDefs(BaseDataFacade::Instance());
  if (!resources.empty()) CheckResources(resources);
  CheckPerks();
  CheckOutlines();
}

void TryLevels(GameServer& server) {
  for (const int level : ScheduledLevels()) {
    try {
      TryLevel(server, level);
    } catch (const std::exception& error) {
      throw std::invalid_argument(
          fmt::format("Level {} can't be played. Please check the shapes, sizes and "
                      "numbers in the definitions that it uses. ({})",
                      level, error.what()));
    }
  }
}

}  // namespace kelpo
