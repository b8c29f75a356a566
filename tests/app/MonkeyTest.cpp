#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <deque>
#include <random>

#include "app/fixtures/WholeGame.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/ChestDef.h"
#include "definitions/ConfigurationOfServer.h"
#include "definitions/ResourceDef.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "support/LongRun.h"
#include "support/Memory.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// A game that starts in the main menu and can return there.
class HomeTest : public testing::Test {
 protected:
  HomeTest() {
    ServerConfig config;
    config.BotService = {1'000'000'000, 1'000'000'000};  // no bots, so no match begins
    GlobalConfiguration::SetServer(std::move(config));
    _game.BeginInMenu();
    GoHome();
  }

  bool IsHome() const {
    return _game.Hand.FindOrNull("TitleScreen") != nullptr && _game.Hand.FindOrNull("MessageBox") == nullptr;
  }

  // Taps the buttons that lead out of each menu.
  bool GoHome() {
    _game.Run(500ms);
    for (int i = 0; i < 50 && !IsHome(); ++i) {
      _game.Load();
      for (const char* button :
           {"Button", "Close", "BackButton", "Open", "Card", "Collect", "Random", "Continue"}) {
        if (_game.Hand.FindOrNull(button) != nullptr) _game.Hand.Tap(button);
      }
      _game.Run(500ms);
    }
    _game.Load();
    return IsHome();
  }

  std::size_t CountObjects() const {
    std::size_t count = 0;
    for (const auto& scene : _game.Game().Stage.Scenes())
      count += scene->Root().AllBelow<Transform>(true).size();
    return count;
  }

  void LoseConnection() {
    _game.StopServer();
    _game.Run(300ms);
    _game.StartServer();
  }

  WholeGame _game;
};

TEST_F(HomeTest, MenusLeakNoMemory) {
  for (const char* button : {"Arsenal", "Chests", "Shop", "Skins", "Location", "PlayerName", "Battle"}) {
    std::size_t before = 0;
    for (int visit = 0; visit < 8; ++visit) {
      if (visit == 3) before = MemoryInUse();  // caches and pools are filled
      _game.Hand.Tap(button);
      EXPECT_FALSE(IsHome()) << button;
      ASSERT_TRUE(GoHome()) << button;
    }
    // Less than one leaked subscription per visit.
    EXPECT_LT(MemoryInUse(), before + 300 + MemoryError) << button;
  }
}

// Taps and drags at random, often with several fingers. SEED=n gives another sequence.
class MonkeyTest : public HomeTest {
 protected:
  int Random(int count) { return std::uniform_int_distribution(0, count - 1)(_random); }

  void Play() {
    if (Random(50) == 0) Surprise();
    if (Random(10) == 0) {
      const Vector2 from = Anywhere(), to = Anywhere();
      if (IsForbidden(from)) return;
      Note("drags from", from), Note("to", to);
      return _game.Hand.Drag(from, to);
    }
    std::vector<std::pair<std::string, Vector2>> places{{"nothing", Anywhere()}};
    for (SceneObject* button : Buttons()) places.emplace_back(button->Path(), Finger::MiddleOf(*button));
    for (int taps = 1 + Random(2); taps > 0; --taps) {
      const auto& [name, place] = places[std::size_t(Random(int(places.size())))];
      if (IsForbidden(place)) continue;
      Note("taps " + name, place);
      _game.Hand.Tap(place);
    }
    _game.Load();
  }

  std::string Describe() const {
    std::string text = fmt::format("SEED={}. The last of {} steps:\n", _seed, _stepCount);
    for (const std::string& step : _lastSteps) text += "  " + step + "\n";
    return text + fmt::format("Visible screens: {}\n", fmt::join(Screens(), ", "));
  }

 private:
  // Makes a random change on the server's side.
  void Surprise() {
    const int whim = Random(10);
    if (whim == 0) {
      Note("loses the connection");
      return LoseConnection();
    }
    if (whim < 4) {
      Note("gets another arena today");
      return _game.Server().Schedule.Choose(1 + Random(3));
    }
    PlayerSession* session = _game.Server().Find(1);
    if (session == nullptr || session->Profile() == nullptr) return;
    Note("gets rich or poor");
    const BaseDataFacade& defs = BaseDataFacade::Instance();
    session->ChangeAndSendProfile([&](UserProfileEntry& profile) {
      for (const ResourceDef& def : defs.ResourceDefs) profile.Resources[ResourceType(def.Id)] = Random(3000);
      for (const ChestDef& def : defs.ChestDefs) profile.Chests[def.Id] = Random(3);
    });
  }

  void Note(const std::string& what, Vector2 place) {
    Note(fmt::format("{} at {:.0f} {:.0f}", what, place.x, place.y));
  }
  void Note(const std::string& step) {
    ++_stepCount;
    _lastSteps.push_back(step);
    if (_lastSteps.size() > 30) _lastSteps.pop_front();
  }

  Vector2 Anywhere() { return {float(Random(1280)), float(Random(720))}; }

  // There's no way out of the tutorial but its end.
  bool IsForbidden(Vector2 place) const {
    const Graphic* touched = _game.Game().Stage.The<Canvases>().Find(place).Graphic;
    return touched != nullptr && touched->Owner().Path().find("/Tutorial") != std::string::npos;
  }

  std::vector<SceneObject*> Buttons() const {
    std::vector<SceneObject*> buttons;
    for (const auto& scene : _game.Game().Stage.Scenes()) {
      for (const Button* button : scene->Root().AllBelow<Button>()) {
        if (button->IsOn()) buttons.push_back(&button->Owner());
      }
    }
    return buttons;
  }

  std::vector<std::string> Screens() const {
    std::vector<std::string> screens;
    for (const auto& scene : _game.Game().Stage.Scenes()) {
      for (const auto& screen : scene->Root().Children()) {
        if (screen->IsActiveInTree()) screens.push_back(screen->Name());
      }
    }
    return screens;
  }

  const unsigned _seed = unsigned(FromEnvironment("SEED", 1));
  std::mt19937 _random{_seed};
  int _stepCount = 0;
  std::deque<std::string> _lastSteps;
};

// LONG_RUN=100 makes 20,000 steps.
TEST_F(MonkeyTest, CanAlwaysReturnToTheTitleScreen) {
  // Restores the first day and its profile, and then waits until unused resources are released.
  const auto beginAnew = [this, profile = *_game.Server().Find(1)->Profile()] {
    _game.Server().Schedule.Choose(1);
    _game.Server().Find(1)->ChangeAndSendProfile([&](UserProfileEntry& stored) { stored = profile; });
    LoseConnection();
    ASSERT_TRUE(GoHome()) << Describe();
    _game.Run(12min);
  };
  beginAnew();
  const std::size_t objects = CountObjects(), memory = MemoryInUse();
  for (int i = 0; i < Times(4); ++i) {
    const TestLog log;
    for (int step = 0; step < 50; ++step) Play();
    ASSERT_TRUE(GoHome()) << Describe() << testing::PrintToString(log.Complaints());
    ASSERT_EQ(CountObjects(), objects) << Describe();
    ASSERT_THAT(log.Complaints(), testing::Each(testing::ContainsRegex("onnect|SERVER|game server")))
        << Describe();
  }
  beginAnew();
  EXPECT_LT(MemoryInUse(), memory + 1'000'000) << Describe();
}

}  // namespace
}  // namespace kelpo
