#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/stage/SceneObject.h"
#include "machine/fixtures/BytesOf.h"
#include "resources/PackResources.h"
#include "resources/fixtures/GameResources.h"
#include "sounds/SoundManager.h"
#include "support/TestLog.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The game's real sounds, with the real map from events to sounds.
class SoundsTest : public testing::Test {
 protected:
  SoundsTest() {
    Load({"sounds_buttons", "sounds_heroreaction", "sounds_music_menu", "sounds_music_scenes_1"});
    bool isDone = false;
    Sounds.Mapper.InitializeAsync([&] { isDone = true; });
    Resources.Wait([&] { return isDone; });
    Sounds.Mapper.InitializeAsync([&] { ADD_FAILURE() << "called twice"; });
  }

  std::string Load(const std::vector<std::string>& ids) {
    std::string result;
    const auto notifier = Resources.Manager.GetNotifier(Owner);
    notifier->OnSuccess([&] { result = "yes"; }).OnFail([&] { result = "no"; });
    Sounds.Loader.LoadSounds(ids, notifier);
    Resources.Wait([&] { return !result.empty(); });
    return result;
  }
  void Pass(int seconds) {
    for (int i = 0; i < seconds * 20; ++i) TheStage.RunFrame(50ms);
  }
  // The last parts of the paths of all sounds that are playing.
  std::vector<std::string> Heard() {
    std::vector<std::string> heard;
    for (const auto& sound : Engine.Sounds()) {
      const std::string& path = sound->Event().Path;
      if (sound->State() != PlaybackState::Stopped) heard.push_back(path.substr(path.rfind('/') + 1));
    }
    return heard;
  }
  bool Has(const char* bank) { return Engine.StateOf(bank) == SoundEngine::BankState::Loaded; }

  Stage TheStage;
  GameResources Resources{TheStage};
  SoundEngine& Engine = TheStage.The<SoundEngine>();
  GameEventBus& Events = (RegisterGameViewEvents(), TheStage.The<GameEventBus>());
  SoundManager Sounds{Resources.Manager, Engine, Events, TheStage.Routines()};
  CompositeDisposable Owner;
  TestLog Log;
};

TEST_F(SoundsTest, BanksStayLoadedWhileInUse) {
  EXPECT_EQ(Load({"sounds_buttons", "sounds_stickers", "sounds_buttons"}), "yes");
  Sounds.Loader.UnloadSounds("sounds_buttons");
  EXPECT_TRUE(Has("buttons"));
  Sounds.Loader.UnloadSounds(std::vector<std::string>{"sounds_buttons", "sounds_stickers"});
  EXPECT_FALSE(Has("buttons"));
  EXPECT_FALSE(Has("stickers"));
  Sounds.Loader.UnloadSounds("sounds_buttons");

  // A failed load releases what was already loaded, and the next load works.
  EXPECT_EQ(Load({"sounds_stickers", "sounds_of_silence"}), "no");
  EXPECT_FALSE(Has("stickers"));
  EXPECT_EQ(Load({"sounds_stickers"}), "yes");

  Sounds.Loader.LoadSounds("sounds_perks", Resources.Manager.GetNotifier(Owner));
  Sounds.Loader.UnloadSounds("sounds_perks");
  Pass(1);
  EXPECT_EQ(Engine.StateOf("perks"), SoundEngine::BankState::Absent);
  EXPECT_EQ(Load({}), "yes");
}

TEST_F(SoundsTest, AbandonedLoadsReleaseWhatTheyHold) {
  CompositeDisposable match;
  Sounds.Loader.LoadSounds(std::vector<std::string>{"sounds_heroreaction", "sounds_perks"},
                           Resources.Manager.GetNotifier(match));
  match.Clear();
  EXPECT_EQ(Load({"sounds_perks"}), "yes");
  Sounds.Loader.UnloadSounds("sounds_perks");
  EXPECT_FALSE(Has("perks"));
  EXPECT_TRUE(Has("heroreaction"));  // held by the fixture
}

TEST_F(SoundsTest, GameEventsPlaySounds) {
  Events.Publish<GameViewEventBackButtonClick>();
  EXPECT_THAT(Heard(), ElementsAre("Back"));
  Pass(3);
  EXPECT_THAT(Heard(), IsEmpty());

  // Sounds in space are silent without a listener there.
  const GameViewEventPlayerDied died({Vector3{1, 2, 0}});
  Events.Publish(died);
  EXPECT_THAT(Heard(), IsEmpty());
  SceneObject& hero = TheStage.Add("Hero");
  Engine.SetListener(&hero);
  Events.Publish(died);
  EXPECT_THAT(Heard(), ElementsAre("Died"));
  EXPECT_THAT(Log.Lines(), IsEmpty());
}

// A countdown from three seconds shows "3" for a single tick.
TEST_F(SoundsTest, CountsTheFirstTwoSecondsWithOneTone) {
  Load({"sounds_ingameevent"});
  for (int second = 3; second >= 2; --second) {
    Events.Publish<GameViewEventMatchStartCountdownChanged>();
    TheStage.RunFrame(100ms);
  }
  EXPECT_EQ(Mix_Playing(-1), 1);
}

TEST_F(SoundsTest, LoopsPlayUntilTheirSourceStopsThem) {
  SceneObject& hero = TheStage.Add("Hero");
  Engine.SetListener(&hero);
  const std::uint64_t source = IGameEventSoundLoop::NewSourceId();
  const auto walk = [&](std::uint64_t id, bool isStart) {
    Events.Publish(GameViewEventPlayerFootsteps({&hero}, {.SourceId = id, .IsStart = isStart}));
  };
  walk(source, true);
  walk(source, true);
  walk(IGameEventSoundLoop::NewSourceId(), false);
  Pass(10);
  EXPECT_THAT(Heard(), ElementsAre("Steps"));
  walk(source, false);
  Pass(2);
  EXPECT_THAT(Heard(), IsEmpty());
  EXPECT_THAT(Log.Lines(), IsEmpty());
  walk(0, true);
  EXPECT_THAT(Log.Lines(), ElementsAre(HasSubstr("without source id")));
}

TEST_F(SoundsTest, NewMusicReplacesTheOld) {
  Events.Publish<GameViewEventMusicInMeta>();
  EXPECT_THAT(Heard(), ElementsAre("Menu"));
  Events.Publish(GameViewEventBattleMusic({"1"}));
  EXPECT_THAT(Heard(), ElementsAre("Menu"));
  Pass(5);
  EXPECT_THAT(Heard(), ElementsAre("Arena_1"));
  Events.Publish(GameViewEventBattleMusic({"of another place"}));
  EXPECT_THAT(Log.Lines(), ElementsAre(HasSubstr("Invalid event path: event:/Music/Arena_of another place")));
  Sounds.Mapper.StopBackgroundMusic(true);
  EXPECT_THAT(Heard(), IsEmpty());
}

// The map names an unknown class of events, and an event that isn't in any bank.
TEST(SoundMap, SkipsInvalidEntries) {
  const TempFolder folder;
  const std::string map = R"({"Events": [
      {"GameEventType": "Game.Client.Plinth.GameViewEvents.GameViewEventOfNobody", "AudioEventId": "event:/A"},
      {"GameEventType": "Game.Client.Plinth.GameViewEvents.GameViewEventBackButtonClick", "AudioEventId": "event:/B"}]})";
  PackResources({{"sounds_audioeventmapperconfig.json", BytesOf(map)}}, folder.Path() / "master");
  RegisterGameViewEvents();
  Stage stage;
  GameResources resources(stage, folder.Path());
  SoundManager sounds(resources.Manager, stage.The<SoundEngine>(), stage.The<GameEventBus>(),
                      stage.Routines());
  const TestLog log;
  bool isDone = false;
  sounds.Mapper.InitializeAsync([&] { isDone = true; });
  resources.Wait([&] { return isDone; });
  stage.The<GameEventBus>().Publish<GameViewEventBackButtonClick>();
  EXPECT_THAT(log.Lines(),
              ElementsAre(HasSubstr("GameViewEventOfNobody"), HasSubstr("Invalid event path: event:/B")));
}

}  // namespace
}  // namespace kelpo
