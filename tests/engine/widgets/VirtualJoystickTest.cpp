#include "engine/fixtures/TestCanvas.h"
#include "engine/picture/Camera.h"
#include "engine/widgets/KeyHold.h"
#include "engine/widgets/MouseHold.h"
#include "engine/widgets/VirtualJoystick.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

// A stick of 600 x 600 around the middle of the canvas, with a record of its events.
class VirtualJoystickTest : public TestCanvas {
 protected:
  VirtualJoystickTest() {
    _stick.Owner().SetActive(false);
    _stick.Background = Place("Background", {-100, -100, 200, 200}, &_stick.Owner()).RectTransform();
    _stick.Grip = Place("Grip", {-50, -50, 100, 100}, &_stick.Owner()).RectTransform();
    _stick.Owner().SetActive(true);
    for (const char* name : {"AxisEvent", "HoldDeadZoneEvent", "ActivateEvent", "TapEvent", "ApplyEvent",
                             "CancelEvent", "DeactivateEvent"}) {
      _stick.FindEvent(name)->ListenAny(&_stick, [this, name](const Value&) { _calls.emplace_back(name); });
    }
  }
  static Vector2 At(const RectTransform& part) {
    const Vector3 position = part.Owner().Transform().Position();
    return {std::round(position.x), std::round(position.y)};
  }

  VirtualJoystick& _stick = Place("Stick", {-300, -300, 600, 600}).Add<VirtualJoystick>();
};

TEST_F(VirtualJoystickTest, ReportsItsAxis) {
  Touch(1, TouchPhase::Began, {30, 0});
  Run();
  EXPECT_EQ(_stick.Axis(), (Vector2{0, 0}));
  EXPECT_TRUE(_stick.IsHoldDeadZone);
  EXPECT_EQ(At(*_stick.Grip()), (Vector2{0, 0}));

  for (const auto& [finger, axis, grip] : {std::tuple{Vector2{0, 150}, Vector2{0, 0.5f}, Vector2{0, 150}},
                                           {Vector2{400, 0}, Vector2{1, 0}, Vector2{250, 0}}}) {
    Touch(1, TouchPhase::Moved, finger);
    Run();
    EXPECT_EQ(_stick.Axis(), axis);
    EXPECT_EQ(At(*_stick.Grip()), grip);
    EXPECT_FALSE(_stick.IsHoldDeadZone);
  }

  _stick.IsInteract = false;
  EXPECT_EQ(_stick.Axis(), (Vector2{0, 0}));
  EXPECT_EQ(At(*_stick.Grip()), (Vector2{0, 0}));
  _stick.IsInteract = true;  // the finger is still there
  EXPECT_EQ(_stick.Axis(), (Vector2{1, 0}));
}

TEST_F(VirtualJoystickTest, IsHiddenUntilTouchedOnlyIfWanted) {
  const SceneObject& background = _stick.Background->Owner();
  EXPECT_TRUE(background.IsActive());
  _stick.Owner().SetActive(false);
  _stick.AutoHideBackground = true;
  _stick.Owner().SetActive(true);
  EXPECT_FALSE(background.IsActive());
  Touch(1, TouchPhase::Began, {0, 0});
  Run();
  EXPECT_TRUE(background.IsActive());
}

TEST_F(VirtualJoystickTest, MovesTheGripLessWhenScaledDown) {
  _stick.Owner().Transform().LocalScale = {0.5f, 0.5f, 1};
  Touch(1, TouchPhase::Began, {0, 100});
  Run();
  EXPECT_EQ(_stick.Axis(), (Vector2{0, 0.25f}));
  EXPECT_EQ(At(*_stick.Grip()), (Vector2{0, 50}));
}

TEST_F(VirtualJoystickTest, ReturnsToItsCurrentPosition) {
  Touch(1, TouchPhase::Began, {150, 0});
  Run();
  _stick.Owner().RectTransform()->AnchoredPosition = Vector2{-400, 0};  // as when the window changes
  Touch(1, TouchPhase::Ended, {0, 0});
  Run();
  EXPECT_EQ(At(*_stick.Background()), (Vector2{-400, 0}));
  EXPECT_EQ(At(*_stick.Grip()), (Vector2{-400, 0}));
}

TEST_F(VirtualJoystickTest, AQuickReleaseIsATap) {
  _stage.Clock.Scale = 0;
  Touch(1, TouchPhase::Began, {0, 0});
  Run(3);
  _calls.clear();
  Touch(1, TouchPhase::Ended, {300, 0});
  Run();
  EXPECT_THAT(_calls, ElementsAre("AxisEvent", "HoldDeadZoneEvent", "TapEvent", "ApplyEvent", "AxisEvent",
                                  "HoldDeadZoneEvent", "DeactivateEvent"));

  Touch(1, TouchPhase::Began, {0, 0});
  Run(6);
  _calls.clear();
  Touch(1, TouchPhase::Ended, {10, 0});
  Run();
  EXPECT_THAT(_calls, ElementsAre("CancelEvent", "DeactivateEvent"));
}

// The player aims a perk with a finger or a key.
TEST_F(VirtualJoystickTest, CastsNothingWhenTheWindowLosesTheFocus) {
  auto& keys = _stick.Owner().Add<KeyHold>();
  keys.Right = "D";
  for (const bool isKey : {false, true}) {
    isKey ? Key("D") : Touch(1, TouchPhase::Began, {250, 0});
    Run();
    EXPECT_EQ(_stick.Axis(), (Vector2{1, 0}));
    _calls.clear();
    _stage.The<UserInput>().ReleaseAll();
    Run();
    EXPECT_THAT(_calls, ElementsAre("AxisEvent", "HoldDeadZoneEvent", "CancelEvent", "DeactivateEvent"));
  }
}

// For example, a player who shoots with the mouse also taps the key for it.
TEST_F(VirtualJoystickTest, IsHeldUntilTheLastFingerIsLifted) {
  Touch(1, TouchPhase::Began, {250, 0});
  Touch(2, TouchPhase::Began, {0, 250});
  Run();
  EXPECT_EQ(_stick.Axis(), (Vector2{0, 1}));
  _calls.clear();
  Touch(2, TouchPhase::Ended, {0, 250});
  Run();
  EXPECT_EQ(_stick.Axis(), (Vector2{1, 0}));
  EXPECT_THAT(_calls, ElementsAre("AxisEvent"));
  Touch(1, TouchPhase::Ended, {250, 0});
  Run();
  EXPECT_EQ(_stick.Axis(), (Vector2{0, 0}));
}

TEST_F(VirtualJoystickTest, JumpsToTheFingerUnlessFixed) {
  _stick.FixedStartPosition = false;
  _stick.FollowToFinger = true;
  Touch(1, TouchPhase::Began, {-100, -100});
  Run();
  EXPECT_EQ(At(*_stick.Background()), (Vector2{-100, -100}));
  EXPECT_EQ(_stick.Axis(), (Vector2{0, 0}));
  Touch(1, TouchPhase::Moved, {250, -100});
  Run();
  EXPECT_EQ(At(*_stick.Background()), (Vector2{0, -100}));
  EXPECT_EQ(At(*_stick.Grip()), (Vector2{250, -100}));
  Touch(1, TouchPhase::Ended, {250, -100});
  Run();
  EXPECT_EQ(At(*_stick.Background()), (Vector2{0, 0}));
}

// One unit of the world is 72 pixels.
TEST_F(VirtualJoystickTest, MousePullsItTowardsThePointer) {
  auto& mouse = _stick.Owner().Add<MouseHold>();
  mouse.Distance = 8;
  auto& camera = _stage.Add("Camera").Add<Camera>();
  const auto point = [this](TouchPhase phase, Vector2 pixel) {
    _stage.The<UserInput>().SetMouse(pixel);
    _stage.The<UserInput>().SetTouch({UserInput::Mouse, phase, pixel});
    Run();
    return _stick.Axis();
  };
  EXPECT_TRUE(point(TouchPhase::Began, {640 + 4 * 72, 360}) == Vector2(0.5f, 0));
  EXPECT_TRUE(point(TouchPhase::Moved, {640, 360 - 2 * 72}) == Vector2(0, -0.25f));
  EXPECT_TRUE(point(TouchPhase::Ended, {640, 360}) == Vector2(0, 0));

  // It also works while the mouse is over the stick itself.
  _stick.IgnoresMouse = true;
  const Vector2 stick = {640, 360 + 72};
  EXPECT_TRUE(point(TouchPhase::Began, stick) == Vector2(0, 0.125f));
  EXPECT_TRUE(point(TouchPhase::Ended, stick) == Vector2(0, 0));

  mouse.Key = "1";
  Key("1");
  _stage.The<UserInput>().SetMouse({0, 360});
  Run();
  EXPECT_TRUE(_stick.Axis() == Vector2(-1, 0));

  // A running player is ahead of the camera.
  camera.Followed = &_stage.Add("Runner");
  camera.Followed->Transform().SetPosition(Vector2{1, 0});
  _stage.The<UserInput>().SetMouse({640 + 72, 360 + 4 * 72});
  Run();
  EXPECT_TRUE(_stick.Axis() == Vector2(0, 0.5f));
  mouse.Height = 2;
  Run();
  EXPECT_TRUE(_stick.Axis() == Vector2(0, 0.25f));
}

// The camera takes a moment to get there. Meanwhile, players who hold the mouse button must not shoot back.
TEST_F(VirtualJoystickTest, MouseAimsFromTheMiddleAfterARespawnFarAway) {
  _stick.Owner().Add<MouseHold>().Key = "1";
  auto& camera = _stage.Add("Camera").Add<Camera>();
  camera.Followed = &_stage.Add("Figure");
  Key("1");
  _stage.The<UserInput>().SetMouse({640 + 4 * 72, 360});
  for (const Vector2 respawn : {Vector2(20, 0), Vector2(-20, 0)}) {
    camera.Followed->Transform().SetPosition(respawn);
    Run();
    EXPECT_TRUE(_stick.Axis() == Vector2(1, 0)) << _stick.Axis().ToString();
  }
}

// The player switches to full screen while shooting.
TEST_F(VirtualJoystickTest, CanBeAimedAfterTheWindowHasChanged) {
  _stage.Add("Camera").Add<Camera>();
  _stick.Owner().Add<MouseHold>().Key = "1";
  Key("1");
  _stage.The<UserInput>().SetMouse({0, 360});
  Run();
  _stick.Owner().RectTransform()->AnchoredPosition = Vector2{-400, 200};
  _stage.The<UserInput>().SetMouse({1280, 360});
  Run();
  EXPECT_TRUE(_stick.Axis() == Vector2(1, 0)) << _stick.Axis().ToString();
}

// For example, when the player dies while shooting.
TEST_F(VirtualJoystickTest, FingersMayBeLiftedWhileItIsInactive) {
  _stage.Add("Camera").Add<Camera>();
  _stick.Owner().Add<MouseHold>();
  _stick.IgnoresMouse = true;
  const Vector2 pixel{800, 360};
  _stage.The<UserInput>().SetMouse(pixel);
  for (const int finger : {UserInput::Mouse, 1}) {
    for (const bool isLifted : {false, true}) {
      _stage.The<UserInput>().SetTouch({finger, TouchPhase::Began, pixel});
      Run();
      _stick.Owner().SetActive(false);
      if (isLifted) _stage.The<UserInput>().SetTouch({finger, TouchPhase::Ended, pixel});
      Run();
      _stick.Owner().SetActive(true);
      Run();
      EXPECT_EQ(_stick.Axis() == Vector2(), isLifted) << finger;
    }
  }
}

// For example, a player who holds the key is hit, and is frozen when they return to the arena.
TEST_F(VirtualJoystickTest, StartsAnewWhenAHeldKeyCountsAgain) {
  _stick.Owner().Add<KeyHold>().Key = "Space";
  Key("Space");
  Run();
  _stick.Owner().SetActive(false);
  _stick.IsInteract = false;
  _stick.Owner().SetActive(true);
  Run();
  _calls.clear();
  _stick.IsInteract = true;
  EXPECT_THAT(_calls, ElementsAre("ActivateEvent"));
}

}  // namespace
}  // namespace kelpo
