#include <fmt/format.h>
#include <gmock/gmock.h>

#include <thread>

#include "app/fixtures/WholeGame.h"
#include "definitions/DefinitionsProtoFormatter.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/sound/SoundEngine.h"
#include "engine/widgets/Label.h"
#include "machine/Files.h"
#include "machine/Id128.h"
#include "machine/Zip.h"
#include "machine/fixtures/BytesOf.h"
#include "machine/fixtures/LocalServer.h"
#include "server/fixtures/Prepare.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// A failure at the start of the game, and how it is repaired.
struct Trouble {
  const char* Name;
  const char* Title;  // of the box
  void (*Cause)(WholeGame&);
  void (*Mend)(WholeGame&);
};

void SetDefinitions(DefinitionsDto set) {
  Bytes bytes = DefinitionsProtoFormatter::Format(set);
  BaseDataFacade::InitFromDto(std::move(set), std::move(bytes));
}

const Trouble Troubles[] = {
    {"NoDiscovery", "ERROR_SERVERDISCOVERY_NETWORK_TITLE", [](WholeGame& game) { game.StopWeb(); },
     [](WholeGame& game) { game.StartWeb(); }},
    {"SilentDiscovery", "ERROR_SERVERDISCOVERY_NETWORK_TITLE", [](WholeGame& game) { game.SilenceWeb(); },
     [](WholeGame& game) { game.StartWeb(); }},
    {"NoServer", "ERROR_FATAL_TITLE", [](WholeGame& game) { game.StopServer(); },
     [](WholeGame& game) { game.StartServer(); }},
    {"BadDefinitions", "ERROR_FATAL_TITLE",
     [](WholeGame&) { BaseDataFacade::InitFromDto(PlayableSet(), {0xc1, 0xc1, 0xc1}); },
     [](WholeGame&) { SetDefinitions(PlayableSet()); }},
    {"UnknownLevelToday", "ERROR_FATAL_TITLE",
     [](WholeGame&) {
       DefinitionsDto set = PlayableSet();
       set.ScheduleLocationDefs->LocationIds = {99};
       SetDefinitions(std::move(set));
     },
     [](WholeGame&) { SetDefinitions(PlayableSet()); }},
    {"AMillionZombies", "ERROR_FATAL_TITLE",
     [](WholeGame&) {
       DefinitionsDto set = PlayableSet();
       for (EnemySettings& it : set.EnemySettingsDefs) it.MaxEnemies = 1'000'000;
       SetDefinitions(std::move(set));
     },
     [](WholeGame&) { SetDefinitions(PlayableSet()); }},
    {"NoResources", "ERROR_FATAL_TITLE", [](WholeGame& game) { game.StartWeb(""); },
     [](WholeGame& game) { game.StartWeb(); }},
};

class TroubleTest : public testing::TestWithParam<Trouble> {};

TEST_P(TroubleTest, ShowsOneMessageBoxThatRetries) {
  const TestLog log;
  WholeGame game;
  GetParam().Cause(game);
  game.Begin();
  ASSERT_TRUE(game.RunTo("MessageBox")) << testing::PrintToString(log.Lines());
  EXPECT_EQ(game.Hand.Find("Title").Get<Label>()->Text(), game.Game().Texts.Localize(GetParam().Title));
  GetParam().Mend(game);
  game.Hand.Tap("Button");
  EXPECT_TRUE(game.RunTo("RegistrationScreen")) << testing::PrintToString(log.Lines());
  EXPECT_EQ(game.Hand.FindOrNull("MessageBox"), nullptr);
}

// All servers of the list may be down.
TEST(Game, ReportsAnEmptyListOfServers) {
  LocalServer discovery([](asio::ip::tcp::socket& socket) {
    std::string request;
    std::error_code ignored;
    asio::read_until(socket, asio::dynamic_buffer(request), "\"Platform\"", ignored);
    asio::write(socket, asio::buffer(std::string("HTTP/1.0 200 OK\r\n\r\n{\"ErrorCode\":0,\"Hosts\":[]}")),
                ignored);
  });
  PrepareServer();
  const TempFolder folder;
  Stage stage;
  const Game game(stage, {.Content = std::filesystem::path(PROGRAM_BUNDLE).parent_path(),
                          .DataFolder = folder.Path(),
                          .DiscoveryUrl = fmt::format("http://127.0.0.1:{}/server", discovery.Port())});
  const Finger hand(stage, [](TimeSpan) {});
  for (int i = 0; i < 10'000 && hand.FindOrNull("MessageBox") == nullptr; ++i) {
    std::this_thread::sleep_for(1ms);
    stage.RunFrame(1ms);
  }
  EXPECT_EQ(hand.Find("Title").Get<Label>()->Text(),
            game.Texts.Localize("ERROR_SERVERDISCOVERY_NOSERVERS_TITLE"));
}

TEST(Game, StaysInTheMenuWhenTheServerSendsTheDefinitionsAgain) {
  WholeGame game;
  game.BeginInMenu();
  game.Server().Find(1)->Send(With(&DefsResponse::Defs, BaseDataFacade::Instance().ToCache()));
  game.Run(5s);
  game.Hand.Tap("Battle");
  EXPECT_TRUE(game.RunTo("MatchmakingScreen"));
}

TEST(Game, ReconnectsAfterTheServerRestarted) {
  WholeGame game;
  game.Server().Schedule.Choose(3);
  game.Begin();
  ASSERT_TRUE(game.RunTo("RegistrationScreen"));
  game.StopServer();
  ASSERT_TRUE(game.RunTo("MessageBox"));
  DefinitionsDto set = PlayableSet();
  set.ScheduleLocationDefs->LocationIds = {1};  // the operator has made the schedule shorter
  SetDefinitions(std::move(set));
  game.StartServer();
  game.Hand.Tap("Button");
  EXPECT_TRUE(game.RunTo("RegistrationScreen"));
}

TEST(Game, ShowsMatchResultsAfterTheServerIsGone) {
  WholeGame game;
  game.BeginInMenu();
  game.Hand.Tap("Battle");
  ASSERT_TRUE(game.RunTo("MainHUDVignette"));
  game.Run(10s);
  game.Server().Close();
  game.Run(3s);
  game.StopServer();
  game.Run(5s);
  EXPECT_EQ(game.Hand.FindOrNull("MessageBox"), nullptr);
  EXPECT_EQ(game.Hand.FindOrNull("MainHUDVignette"), nullptr);  // shown while the player is hurt
  game.Hand.Tap("Proceed");
  ASSERT_TRUE(game.RunTo("MessageBox"));
  game.StartServer();
  game.Hand.Tap("Button");
  EXPECT_TRUE(game.RunTo("TitleScreen"));
}

TEST(Game, ReportsThatTheMenuCantBeShown) {
  WholeGame game([](DefinitionsDto& set) { set.ChestDefs.clear(); });
  game.Begin();
  ASSERT_TRUE(game.RunTo("RegistrationScreen"));
  game.Hand.Tap("Random");
  game.Hand.Tap("Continue");
  game.Run(1s);
  game.Game().Loaded->ForScreens.Rooms.RoomJoin(RoomTypeCode::Meta);
  EXPECT_TRUE(game.RunTo("MessageBox"));
}

// The server names an arena that the definitions don't have.
TEST(Game, ReportsThatAMatchCantBeShown) {
  WholeGame game;
  game.BeginInMenu();
  game.Server().Find(1)->Send(With(&JoinRoomResponse::Descriptor,
                                   JoinRoomDescriptor{.RoomCode = RoomTypeCode::PVP, .LocationId = 99}));
  EXPECT_TRUE(game.RunTo("MessageBox"));
}

// Copies all resources, with other texts.
void MakeResources(const std::filesystem::path& target, std::string_view texts) {
  std::filesystem::copy(RESOURCES, target, std::filesystem::copy_options::recursive);
  const std::filesystem::path archive = target / "master" / CatalogueFiles::Archive;
  CatalogueFiles catalogue = CatalogueFiles::Read(ReadBytes(archive));
  const auto base = std::ranges::find(catalogue.PhysicalFiles, "base", &PhysicalFile::Url);
  const std::filesystem::path bundle = target / "master" / std::string(base->Platform) / "base.default";
  const ZipReader old(ReadBytes(bundle), "base");
  std::vector<ZipItem> items;
  for (const ZipEntry& entry : old.Entries()) items.push_back({entry.Name, old.Read(entry.Name)});
  std::ranges::find(items, "texts.json", &ZipItem::Name)->Content = BytesOf(texts);
  const std::vector<std::byte> content = MakeZip(items, ZipPacking::Stored);
  WriteFile(bundle, content);
  base->Hash = Id128::Of(content).ToString();
  base->Size = std::ssize(content);
  WriteFile(archive, catalogue.Write());
}

TEST(Game, ShowsTheTextsOfTheServer) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"English": {"BUTTON_LOCATION_1_TITLE": "The kitchen"}})", "The kitchen"},
      {R"({"English": ["The kitchen"]})", "The garden"}};
  for (const auto& [texts, title] : cases) {
    const TempFolder resources;
    MakeResources(resources.Path() / "copy", texts);
    WholeGame game;
    game.StartWeb(resources.Path() / "copy");
    game.BeginInMenu();
    EXPECT_EQ(game.Hand.Find("TitleScreen").Find("Location/Title")->Get<Label>()->Text(), title);
  }
}

// Each day has another arena, whose resources aren't loaded before the match.
TEST(Game, RejoinsTheMatchAfterALoadingError) {
  WholeGame game;
  game.Server().Schedule.Choose(1);
  game.BeginInMenu();
  game.Server().Schedule.Choose(2);
  game.StartWeb("");
  game.Hand.Tap("Battle");
  ASSERT_TRUE(game.RunTo("MessageBox"));
  EXPECT_TRUE(game.Game().Stage.ShowsMenu);  // players can look at their other screen
  game.StartWeb();
  game.Hand.Tap("Button");
  EXPECT_TRUE(game.RunTo("MainHUD"));  // the match goes on
  EXPECT_FALSE(game.Game().Stage.ShowsMenu);
}

TEST(Game, ReturnsToTheMatchAfterTheConnectionBroke) {
  WholeGame game;
  game.BeginInMenu();
  game.Hand.Tap("Battle");
  ASSERT_TRUE(game.RunTo("MainHUD"));
  game.BreakConnection();
  ASSERT_TRUE(game.RunTo("MessageBox"));
  EXPECT_EQ(game.Hand.FindOrNull("MainHUD"), nullptr);
  game.Hand.Tap("Button");
  ASSERT_TRUE(game.RunTo("MainHUD"));
  game.Run(10s);
  game.Server().Close();  // ends the match early
  EXPECT_TRUE(game.RunTo("Proceed"));
}

TEST(Game, ShowsProgressUntilLoadingEnds) {
  WholeGame game;
  game.Begin();
  const Preloader& screen = *game.Game().Preloader;
  const auto reach = [&screen] { return screen.Filler->AnchorMax->x; };
  EXPECT_TRUE(game.RunUntil([&screen] { return screen.ProgressHolder->IsActive(); }));
  EXPECT_TRUE(
      game.RunUntil([&] { return reach() >= 1 || game.Hand.FindOrNull("RegistrationScreen") != nullptr; }));
  EXPECT_GT(reach(), 0.9f);
  EXPECT_LT(reach(), 1);
}

TEST(Game, KeepsSoundsMuted) {
  WholeGame game;
  game.BeginInMenu();
  const auto& sounds = game.Game().Stage.The<SoundEngine>();
  game.Hand.Tap("Sound");
  EXPECT_TRUE(sounds.IsMuted("bus:/"));
  game.Hand.Tap("Battle");  // to another room and back, which makes a new title screen
  ASSERT_TRUE(game.RunTo("Close"));
  game.Hand.Tap("Close");
  ASSERT_TRUE(game.RunTo("TitleScreen"));
  EXPECT_TRUE(sounds.IsMuted("bus:/"));
  game.Hand.Tap("Sound");
  EXPECT_FALSE(sounds.IsMuted("bus:/"));
}

// The data folder may already contain other files, with any names.
TEST(Game, LeavesOtherFilesUnchanged) {
  WholeGame game;
  const char* names[] = {"device",
                         "settings.json",
                         "settings.json.broken",
                         "resources/logical_files.json",
                         "bundles/0123456789abcdef0123456789abcdef.bundle",
                         "arena1"};
  for (const char* name : names) WriteFile(game.DataFolder() / name, "Dear Ada");
  game.BeginInMenu();
  for (const char* name : names) EXPECT_EQ(ReadText(game.DataFolder() / name), "Dear Ada") << name;
  EXPECT_EQ(game.Game().Machine.DataFolder(), game.DataFolder() / "arena2");
}

INSTANTIATE_TEST_SUITE_P(Start, TroubleTest, testing::ValuesIn(Troubles),
                         [](const auto& trouble) { return trouble.param.Name; });

}  // namespace
}  // namespace kelpo
