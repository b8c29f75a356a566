#include <gmock/gmock.h>

#include "app/fixtures/TestGame.h"
#include "definitions/InitialInventoryDef.h"
#include "definitions/LevelDef.h"
#include "engine/input/UserInput.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "presentation/players/PlayerView.h"
#include "support/LongRun.h"
#include "support/TestLog.h"
#include "ui/fixtures/Finger.h"
#include "ui/widgets/Preloader.h"

namespace kelpo {
namespace {

// All objects but those of the screens.
std::size_t CountObjects(const Stage& stage) {
  std::size_t count = 0;
  for (const auto& scene : stage.Scenes()) {
    if (scene->Name() != "Screens") count += scene->Root().AllBelow<Transform>(true).size();
  }
  return count;
}

// All errors except one: the server may let the player in after the client has left again.
std::vector<std::string> Errors(const TestLog& log) {
  std::vector<std::string> errors = log.Complaints();
  std::erase_if(errors, [](const std::string& line) {
    return line.starts_with("Warning") || line.find("Invalid usage of Room entered!") != std::string::npos;
  });
  return errors;
}

TEST(Match, CanBeLeftAtAnyMoment) {
  const TestLog log;
  TestGame game;
  game.Player.PlaysAgain = false;
  const std::size_t objects = CountObjects(game.Stage);
  const auto runFrames = [&](int count) {
    for (int i = 0; i < count; ++i) game.RunFrame();
  };
  const std::function<void()> moments[] = {
      [] {},
      [&] { runFrames(1); },
      [&] { runFrames(100); },
      [&] { game.RunTo(MatchState::Starting); },
      [&] {
        game.RunTo(MatchState::Starting), game.Run(2s);
        for (const auto& sound : game.Stage.The<SoundEngine>().Sounds())
          EXPECT_FALSE(sound->Event().Path == "event:/Music/Menu" &&
                       sound->State() == PlaybackState::Playing);
      },
      [&] { game.RunTo(MatchState::InProgress), game.Run(7s); },
  };
  for (int i = 0; i < Times(1); ++i) {
    for (const auto& wait : moments) {
      runFrames(100);
      game.Player.Client.Rooms.RoomJoin(RoomTypeCode::MatchMaking);
      while (!game.Router.IsLoading()) game.RunFrame();
      const std::weak_ptr<AntiCore> world = game.Player.Match()->SharedCore;
      wait();
      game.Player.Client.Rooms.RoomJoin(RoomTypeCode::Meta);
      runFrames(100);
      EXPECT_TRUE(world.expired());
      EXPECT_EQ(CountObjects(game.Stage), objects);
      for (const auto& sound : game.Stage.The<SoundEngine>().Sounds())
        EXPECT_EQ(sound->Event().Path, "event:/Music/Menu");
    }
  }
  EXPECT_THAT(Errors(log), testing::IsEmpty());
}

// The definitions may leave all slots of new players empty.
TEST(Match, CanBePlayedWithoutEquipment) {
  const TestLog log;
  TestGame game(1, [](DefinitionsDto& it) {
    it.InitialInventoryDef->InitialSlots = InitialSlots{.Skin = it.InitialInventoryDef->InitialSlots->Skin};
    for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = 5;
  });
  ASSERT_TRUE(game.RunTo(MatchState::InProgress));
  game.Player.PlaysAgain = false;
  EXPECT_EQ(game.World()->Domain.All<PlayerView>().size(), 4u);
  const Finger eyes(game.Stage, nullptr);
  EXPECT_TRUE(game.RunUntil([&] { return eyes.FindOrNull("Proceed") != nullptr; }));
  EXPECT_THAT(Errors(log), testing::IsEmpty());
}

// On a phone, where nobody waits for the start before they put their thumbs down.
TEST(Match, BeginsAtOnceForThumbsThatAreDownBefore) {
  TestGame game;
  game.Player.IsSteeredByTest = true;
  game.Player.Machine.System = MachineKind::Android;
  ASSERT_TRUE(game.RunTo(MatchState::Starting));
  auto& input = game.Stage.The<UserInput>();
  // About where the sticks will appear: nobody sees them yet.
  input.SetTouch({0, TouchPhase::Began, {167, 320}});
  input.SetTouch({1, TouchPhase::Began, {1210, 70}});
  ASSERT_TRUE(game.RunTo(MatchState::InProgress));
  const std::vector<Player*> players = game.World()->Domain.All<Player>();
  const Player& self = **std::ranges::find_if(players, [](auto* it) { return it->Profile->IsCurrent(); });
  const Vector2 start = self.Position();
  game.Run(100ms);  // a tick
  EXPECT_GT(self.Position().y, start.y);
  EXPECT_TRUE(self.Profile->Input->ShootWasMade);
}

TEST(Match, SaysNothingOfMissingPlayersWhenAllAreThere) {
  TestGame game;
  const Match* match = nullptr;
  const auto find = [&] { return game.World() == nullptr ? nullptr : game.World()->Domain.Get<Match>(); };
  ASSERT_TRUE(game.RunUntil([&] { return (match = find()) != nullptr; }));
  EXPECT_EQ(match->State, MatchState::Starting);
}

TEST(Match, ShowsProgressWhileLoading) {
  TestGame game;
  const Preloader* screen = nullptr;
  for (const auto& scene : game.Stage.Scenes())
    if (scene->Name() == "Loading") screen = scene->Root().AllBelow<Preloader>(true).at(0);
  while (!game.Router.IsLoading()) game.RunFrame();
  int framesWhenFull = 0;
  for (; game.Router.IsLoading(); game.RunFrame()) framesWhenFull += screen->Filler->AnchorMax->x >= 1;
  EXPECT_LE(framesWhenFull, 1);
}

}  // namespace
}  // namespace kelpo
