#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "definitions/ConfigurationOfServer.h"
#include "definitions/fixtures/PlayableSet.h"
#include "machine/fixtures/TempFolder.h"
#include "scenarios/ScenarioTypes.h"
#include "server/CheckContent.h"
#include "server/ServerThread.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

TEST(ServerThread, RejectsDefinitionsWithWhichNobodyCanPlay) {
  RegisterScenarioTypes();
  GlobalConfiguration::SetServer(ServerConfig());
  const std::function<void(DefinitionsDto&)> faults[] = {
      [](DefinitionsDto& it) { it.EnemySettingsDefs.clear(); },
      [](DefinitionsDto& it) { it.EnemyViewDefs[0].Scale = 0; },
      [](DefinitionsDto& it) { it.LevelDefs[1].PlayerSpawnZones.clear(); },
      [](DefinitionsDto& it) { it.LevelDefs[1].PlayerSpawnZones = {{{50, 50, 20, 20}, 1}}; },  // outside
      [](DefinitionsDto& it) { it.TrapDefs[1].Size = {}; },
      [](DefinitionsDto& it) { std::ranges::reverse(it.ObstacleDefs[0].Polygon->Points); },
      [](DefinitionsDto& it) {  // the arms of an L
        it.ObstacleDefs[0].Polygon->Points = {{0, 0}, {0, 4}, {1, 4}, {1, 1}, {4, 1}, {4, 0}};
      },
      [](DefinitionsDto& it) { it.CommonSettings->FoamBlaster->MinRadius = 0.001f; },
      [](DefinitionsDto& it) { it.LevelDefs[0].MatchStartCountdownInSeconds = 1'000'000; },
      [](DefinitionsDto& it) { it.WeaponDefs[0].Bullet->GraphicsName = "cake"; },  // has no picture
      [](DefinitionsDto& it) { it.WeaponDefs[0].SkeletonDescription->ResourceName = "weapons_cake"; },
      [](DefinitionsDto& it) { it.SkinDefs[0].ResourceName = "cake"; },
  };
  for (const auto& fault : faults) {
    const ChangedPlayableSet set(fault);
    const TempFolder folder;
    EXPECT_THROW(ServerThread({.DataFolder = folder.Path(), .Resources = RESOURCES}), std::invalid_argument);
  }
}

TEST(ServerThread, WarnsOfLevelsThatFewPlayersGetInto) {
  RegisterScenarioTypes();
  GlobalConfiguration::SetServer(ServerConfig());
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.LevelDefs[1].PlayerSpawnZones = {{{-10, -5, 20, 10}, 1}};  // nearly anywhere
  });
  const TempFolder folder;
  const TestLog log;
  ServerThread({.DataFolder = folder.Path()});
  EXPECT_THAT(log.Complaints(), testing::ElementsAre(testing::HasSubstr("Level 2: ")));
}

TEST(CheckContent, NamesThePerksThatExist) {
  RegisterScenarioTypes();
  const ChangedPlayableSet set([](DefinitionsDto& it) { it.PerkDefs[0].Name = "Cake"; });
  EXPECT_THAT(
      [] { CheckContent({}); },
      testing::ThrowsMessage<std::invalid_argument>(
          "Item 4001: there is no perk with the Name \"Cake\", only Bait, Freeze, Ink, Magnet, Wall"));
}

}  // namespace
}  // namespace kelpo
