#include "engine/widgets/Button.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameEventComponents.h"
#include "ui/events/GameViewEvents.h"
#include "ui/fixtures/ScreenTest.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class GameEventBusTest : public ScreenTest {
 protected:
  // Returns a handler that records `name` and the postfix of each event.
  auto Hear(const std::string& name) {
    return [this, name](const IGameEvent& it) {
      Heard.push_back(name + dynamic_cast<const IGameEventIdPostfix&>(it).Postfix);
    };
  }
  GameEventBus& Events = TheStage.The<GameEventBus>();
  std::vector<std::string> Heard;
  CompositeDisposable Alive;
};

using Music = GameViewEventBattleMusic;
constexpr auto NextFrame = GameEventQueue::NextFrame;

TEST_F(GameEventBusTest, CallsHandlersImmediatelyOrInTheNextFrame) {
  Events.Subscribe<Music>(Hear("a"), NextFrame).AddTo(Alive);
  Events.Subscribe<Music>(Hear("b")).AddTo(Alive);
  const Disposable c = Events.Subscribe<Music>([this] { Heard.push_back("c"); });
  Events.Subscribe<GameViewEventOpenChests>(Hear("another")).AddTo(Alive);
  Events.Publish(Music({"1"}));
  EXPECT_THAT(Heard, ElementsAre("b1", "c"));
  c.Dispose();
  Events.Publish<Music>();  // published without an object: not recorded
  Events.Subscribe<Music>(Hear("late"), NextFrame).AddTo(Alive);
  TheStage.RunFrame(16ms);
  TheStage.RunFrame(16ms);
  EXPECT_THAT(Heard, ElementsAre("b1", "c", "a1", "late1"));
}

TEST_F(GameEventBusTest, HandlersMaySubscribeFailAndPublish) {
  Events.Subscribe<Music>([](const Music&) { throw std::runtime_error("Out of tune."); }, NextFrame)
      .AddTo(Alive);
  Events
      .Subscribe<Music>(
          [this](const Music& it) {
            Heard.push_back(it.Postfix);
            if (it.Postfix.size() < 3) Events.Publish(Music({it.Postfix + "!"}));
            Events.Subscribe<Music>(Hear("new "), NextFrame).AddTo(Alive);
          },
          NextFrame)
      .AddTo(Alive);
  Events.Publish(Music({"1"}));
  TheStage.RunFrame(16ms);
  EXPECT_THAT(Heard, ElementsAre("1"));
  Alive.Clear();
  Events.Subscribe<Music>(Hear("last "), NextFrame).AddTo(Alive);
  Events.Dispose();
  Events.Publish(Music({"2"}));
  TheStage.RunFrame(16ms);
  EXPECT_THAT(Heard, ElementsAre("1", "last 1!"));
  Expected = {HasSubstr("Out of tune.")};
}

TEST_F(GameEventBusTest, TemplatesPublishEvents) {
  Templates.Texts["panel"] = R"({"Name": "Panel", "Components": [{"Type": "Button"},
    {"Type": "GameEventOnEnable", "GameEventType": "Game.Client.Plinth.GameViewEvents.GameViewEventBattleMusic", "EventParameter": "3"},
    {"Type": "GameEventOnButtonClick", "GameEventType": "Game.Client.Plinth.GameViewEvents.Screens.GameViewEventChestsScreenViewEnabled, Game"},
    {"Type": "GameEventOnEnable", "GameEventType": "GameViewEventBattleMusic"},
    {"Type": "GameEventOnEnable"}]})";
  Events
      .Subscribe(FindGameEventType("Game.Client.Plinth.GameViewEvents.GameViewEventBattleMusic"),
                 Hear("music "))
      .AddTo(Alive);
  Events.Subscribe<GameViewEventChestsScreenViewEnabled>([this] { Heard.push_back("click"); }).AddTo(Alive);
  SceneObject& panel = Templates.Find<ObjectTemplate>("panel")->Clone(TheStage.ActiveScene().Root());
  auto* button = panel.Get<Button>();
  button->Clicked(), button->Clicked();
  panel.SetActive(false);
  button->Clicked();
  panel.SetActive(true);
  button->Clicked();
  EXPECT_THAT(Heard, ElementsAre("music 3", "click", "click", "music 3", "click"));
  const auto wrong = HasSubstr("Game Event Type is not valid: GameViewEventBattleMusic");
  const auto none = HasSubstr("Game Event Type is not specified.");
  Expected = {wrong, none, wrong, none};
}

}  // namespace
}  // namespace kelpo
