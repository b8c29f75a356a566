#include <fmt/format.h>
#include <gmock/gmock.h>

#include <atomic>

#include "client/contexts/ChestContext.h"
#include "client/fixtures/SelfPlayer.h"
#include "definitions/ConfigurationOfServer.h"
#include "definitions/fixtures/RandomDefinitions.h"
#include "foundation/fixtures/TestClock.h"
#include "machine/fixtures/MemoryNetwork.h"
#include "machine/fixtures/TempFolder.h"
#include "server/GameServer.h"
#include "server/ServerThread.h"
#include "server/fixtures/Prepare.h"
#include "support/LongRun.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// A player, the server and three bots play a match.
class ShortEvening {
 public:
  template <typename TCondition>
  bool PlayUntil(TCondition isReached, TimeSpan atMost) {
    for (TimeSpan passed{}; passed < atMost && !isReached(); passed += Frame) {
      _clock.Pass(Frame);
      _server.Run({});
      _anna.Stage.RunFrame(Frame);
    }
    return isReached();
  }

  void Play() {
    ASSERT_TRUE(PlayUntil([&] { return _anna.Match() != nullptr; }, 2min)) << "no match begins";
    _anna.PlaysAgain = false;
    ASSERT_TRUE(PlayUntil([&] { return !_anna.Results.empty(); }, 10min)) << "no results";
    ASSERT_EQ(_anna.Results[0].size(), 4u);
    ASSERT_TRUE(PlayUntil([&] { return _anna.IsIn(RoomTypeCode::Meta); }, 10s)) << "no menu";
  }

  void UseMenu() {
    const BaseRoom& room = *_anna.Client.Rooms.Room();
    auto& profile = *room.RequestContext<UserProfileContext>();
    const auto& own = *std::ranges::find_if(_anna.Results[0], &PlayerMatchResult::IsCurrent);
    EXPECT_EQ(profile.Rating, std::max(own.Rating, 0));
    EXPECT_GE(profile.SoftCurrency, own.TransferredKelpos);

    if (!BaseDataFacade::Instance().ChestBattlePointDefs.empty()) {
      _anna.Client.Api.CC_HandChest();
      ASSERT_TRUE(PlayUntil([&] { return !profile.AvailableChests->empty(); }, 1s));
      bool hasOpened = false;
      const int chest = profile.AvailableChests->front().first;
      const Disposable opening =
          room.RequestContext<ChestContext>()->OpenChest(chest).Subscribe([&](auto&) { hasOpened = true; });
      EXPECT_TRUE(PlayUntil([&] { return hasOpened; }, 1s)) << "the chest stays closed";
    }
    _anna.Client.Api.CC_HandAllInventory();
    for (const auto& item : profile.Items) {
      if (!item->CanBeUpgraded || item->NextLevel()->KelposAmount > profile.SoftCurrency) continue;
      const int level = item->State()->Level;
      profile.UpgradeItem(item->Id);
      EXPECT_TRUE(PlayUntil([&] { return item->State()->Level == level + 1; }, 1s)) << item->Id;
      break;
    }
  }

 private:
  static constexpr TimeSpan Frame = 50ms;

  const TempFolder _folder;
  TestClock _clock;
  MemoryNetwork _network;
  GameServer _server{
      {.DataFolder = _folder.Path(), .Role = UserRoleCode::Admin}, _network.MakeServer, _clock};
  SelfPlayer _anna{"Anna", _clock, _network.MakeClient};
};

// Returns the server's error if it doesn't start with these definitions, else an empty text.
std::string TryToStart(DefinitionsDto set) {
  try {
    const TempFolder folder;
    PrepareServer([&](DefinitionsDto& it) { it = std::move(set); });
    const ServerThread server({.DataFolder = folder.Path(), .Resources = RESOURCES});
    return "";
  } catch (const std::invalid_argument& error) {  // any other exception says nothing to people
    return error.what();
  }
}

// People edit the definitions. Either the server refuses to start, or whole matches can be played. SEED=n
// repeats the set that was printed last.
TEST(RandomDefinitions, AreRefusedOrPlayable) {
  static std::atomic<int> next;
  const auto before = std::exchange(Rnd::DrawSeed, [] { return next++; });
  const int first = FromEnvironment("SEED", 1);
  int played = 0;
  for (int seed = first; seed < first + Times(20) && !testing::Test::HasFailure(); ++seed) {
    next = seed;
    Rnd rnd(seed);
    std::string changes;
    DefinitionsDto set = RandomDefinitions(rnd, changes);
    for (LevelDef& level : set.LevelDefs) {
      if (level.DurationInSeconds > 20 && level.DurationInSeconds < 10'000) level.DurationInSeconds = 20;
    }
    fmt::print("SEED={}\n{}", seed, changes);
    std::fflush(stdout);
    const std::string refusal = TryToStart(std::move(set));
    fmt::print("=> {}\n", refusal);
    if (!refusal.empty()) continue;
    ++played;
    const TestLog log;
    ShortEvening evening;
    evening.Play();
    if (!testing::Test::HasFailure()) evening.UseMenu();
    std::vector<std::string> errors = log.Complaints();
    std::erase_if(errors, [](const std::string& line) { return line.starts_with("Warning"); });
    EXPECT_THAT(errors, testing::IsEmpty());
  }
  EXPECT_GT(played, 0);
  Rnd::DrawSeed = before;
  UsePlayableSet();
}

}  // namespace
}  // namespace kelpo
