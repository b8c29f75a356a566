#include <SDL.h>
#include <gmock/gmock.h>

#include "engine/input/UserInput.h"
#include "engine/input/WindowEvents.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"

namespace kelpo {

static void PrintTo(const Touch& touch, std::ostream* out) {
  *out << touch.Finger << ' ' << static_cast<int>(touch.Phase) << ' ' << touch.Position.ToString();
}
static bool operator==(const Touch& a, const Touch& b) {
  return a.Finger == b.Finger && a.Phase == b.Phase && a.Position == b.Position;
}

namespace {

using testing::ElementsAre;

// Records which callbacks about the application are called.
class AppChangeRecorder final : public Component {
 public:
  std::string Seen;

 private:
  void OnPause() override { Seen += "pause "; }
  void OnResume() override { Seen += "resume "; }
  void OnFocusLost() override { Seen += "lost "; }
  void OnQuit() override { Seen += "quit "; }
};

// A window with half the resolution of the screen, which has 1280 x 720 pixels.
class WindowEventsTest : public testing::Test {
 protected:
  template <typename Set>
  void Send(Uint32 type, Set set) {
    SDL_Event event{};
    event.type = type;
    set(event);
    _events.Process(event, {640, 360});
  }
  void Window(Uint8 what) {
    Send(SDL_WINDOWEVENT, [&](SDL_Event& event) { event.window.event = what; });
  }
  void Finger(Uint32 type, SDL_FingerID id) {
    Send(type, [&](SDL_Event& event) {
      event.tfinger.fingerId = id, event.tfinger.x = 0.5f, event.tfinger.y = 0.25f;
    });
  }

  Stage _stage;
  UserInput& _input = _stage.The<UserInput>();
  WindowEvents _events{_stage};
};

TEST_F(WindowEventsTest, MouseActsAsAFingerWhileHeld) {
  Send(SDL_MOUSEMOTION, [](SDL_Event& event) { event.motion.x = 10, event.motion.y = 350; });
  _stage.RunFrame(1ms);
  EXPECT_THAT(_input.Touches(), ElementsAre());
  EXPECT_EQ(_input.MousePosition(), (Vector2{20, 20}));

  Send(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) { event.button.button = SDL_BUTTON_LEFT; });
  _stage.RunFrame(1ms);
  EXPECT_THAT(_input.Touches(), ElementsAre(Touch{UserInput::Mouse, TouchPhase::Began, {0, 720}}));
}

TEST_F(WindowEventsTest, FingersGetTheLowestFreeNumbers) {
  Finger(SDL_FINGERDOWN, 7000000001);
  Finger(SDL_FINGERDOWN, 7000000002);
  Finger(SDL_FINGERUP, 7000000001);
  _stage.RunFrame(1ms);
  const Vector2 place{640, 540};
  EXPECT_THAT(_input.Touches(),
              ElementsAre(Touch{0, TouchPhase::Ended, place}, Touch{1, TouchPhase::Began, place}));
  Finger(SDL_FINGERDOWN, 7000000003);
  _stage.RunFrame(1ms);
  EXPECT_THAT(_input.Touches(),
              ElementsAre(Touch{1, TouchPhase::Stationary, place}, Touch{0, TouchPhase::Began, place}));
}

TEST_F(WindowEventsTest, LosingTheFocusReleasesEverything) {
  Send(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.scancode = SDL_SCANCODE_W; });
  Finger(SDL_FINGERDOWN, 1);
  _stage.RunFrame(1ms);
  EXPECT_TRUE(_input.WasPressed("W"));
  Window(SDL_WINDOWEVENT_FOCUS_LOST);
  _stage.RunFrame(1ms);
  EXPECT_FALSE(_input.IsHeld("W"));
  EXPECT_EQ(_input.Touches().at(0).Phase, TouchPhase::Canceled);
}

TEST_F(WindowEventsTest, ReportsPauseFocusAndQuit) {
  auto& recorder = _stage.Add("Recorder").Add<AppChangeRecorder>();
  for (const Uint8 what : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_RESTORED})
    Window(what);
  Send(SDL_QUIT, [](SDL_Event&) {});
  EXPECT_EQ(recorder.Seen, "pause lost resume quit ");
  EXPECT_TRUE(_events.HasQuit());
}

}  // namespace
}  // namespace kelpo
