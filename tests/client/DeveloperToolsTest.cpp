#include <gmock/gmock.h>

#include "client/fixtures/SelfPlayer.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "scenarios/ScenarioTypes.h"
#include "server/fixtures/ServerTest.h"

namespace kelpo {
namespace {

Input& InputIn(const AntiCore& world, std::int64_t player) {
  const auto profiles = world.Domain.All<Profile>();
  const auto isOwn = [&](const Profile* profile) { return profile->NetId->Id == player; };
  return *Checked(*std::ranges::find_if(profiles, isOwn))->Input;
}

// The server checks the role of everybody who sends these commands.
TEST(DeveloperTools, AreForModeratorsOnly) {
  for (const UserRoleCode role : {UserRoleCode::User, UserRoleCode::Moderator}) {
    const bool isModerator = role == UserRoleCode::Moderator;
    const ChangedPlayableSet set([](DefinitionsDto&) {});
    ServerConfig config;
    config.BotService = {1000, 1000};
    GlobalConfiguration::SetServer(std::move(config));
    RegisterScenarioTypes();
    const TempFolder folder;
    TestClock clock;
    MemoryNetwork network;
    GameServer server({.DataFolder = folder.Path(), .Role = role}, network.MakeServer, clock);
    SelfPlayer player("Freya", clock, network.MakeClient);
    player.PlaysAgain = false;
    const auto run = [&](TimeSpan time) {
      for (; time > 0s; time -= 20ms) {
        clock.Pass(20ms);
        server.Run({});
        network.Run();
        player.Stage.RunFrame(20ms);
      }
    };
    run(2s);
    player.Client.Rooms.RoomJoin(RoomTypeCode::Meta);  // leaves the tutorial
    run(1s);

    const std::int64_t id = player.Client.User.UserId;
    const auto profile = [&] { return *server.Find(id)->Profile(); };
    const UserProfileEntry before = profile();
    player.Client.Api.CC_HandChest();
    player.Client.Api.CC_HandAllInventory();
    run(100ms);
    EXPECT_EQ(profile() != before, isModerator);

    player.Client.Rooms.RoomJoin(RoomTypeCode::MatchMaking);
    run(20s);
    ASSERT_NE(player.Match(), nullptr);
    Input& input = InputIn(player.Match()->Core, id);
    input.IsGdInfoEnabled = true, input.DebugDpsUpdateDelay = 3;
    run(1s);
    const Input& there = InputIn(server.Matches.FindByPlayer(id)->World(), id);
    EXPECT_EQ(there.IsGdInfoEnabled, isModerator);
    EXPECT_EQ(there.DebugDpsUpdateDelay, isModerator ? 3 : 0);
  }
}

}  // namespace
}  // namespace kelpo
