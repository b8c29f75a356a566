#include "debugging/DebugToolsManager.h"
#include "debugging/fixtures/ToolsWindow.h"
#include "engine/input/UserInput.h"
#include "screens/fixtures/Menus.h"
#include "screens/title/TitleScreen.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

// The tools in the menu.
class DebugToolsTest : public Menus, public testing::WithParamInterface<GalleryWindow> {
 protected:
  DebugToolsTest() : Menus(GetParam()) {
    _services.Screens.ShowView<TitleScreenViewModel>();
    _resources.Load({"prefabs_screens_debugtoolsscreen"}, [] {}).AddTo(_alive);
    Settle();
    _headless.Stage.AddScene("Tools").Add("Tools").Add<DebugToolsManager>().Initialize(_client,
                                                                                       _gallery.Screens);
    _server.TakeMessages();
  }

  void Touch(int first, int last, TouchPhase phase) {
    for (int finger = first; finger <= last; ++finger)
      _headless.Stage.The<UserInput>().SetTouch({finger, phase, {float(finger), 1}});
    Run(20ms);
  }

  ToolsWindow _window{_headless.Stage, [this](TimeSpan time) { Run(time); }};
};

TEST_P(DebugToolsTest, SendCommands) {
  _client.User.UserRole = UserRoleCode::Moderator;
  _window.PressF1();
  EXPECT_THAT(_window.Categories(), ElementsAre("debug info", "meta test tools", "cheat menu"));
  EXPECT_THAT(_window.Buttons(), ElementsAre("ShowPing off", "ShowFPS off"));
  _window.Tap("ShowFPS");
  _window.Tap("cheat menu");
  Look("tools");
  EXPECT_EQ(_server.TakeMessages(), "");
  for (const char* command : {"HandChest", "HandChest", "ResetTutorial", "HandAllInventory"})
    _window.Tap(command);
  EXPECT_EQ(_server.TakeMessages(),
            ">CC_HandChestC2S >CC_HandChestC2S >CC_ResetTutorialC2S >CC_HandAllInventoryC2S");

  // Toggles also send their initial value when their tab is opened.
  std::string levels;
  _server.On<CC_ScheduleSetCurrentLocationC2S>([&](const CC_ScheduleSetCurrentLocationC2S& request) {
    levels += std::to_string(request.CurrentLocationId);
  });
  _window.Tap("meta test tools");
  _window.Tap("Use map id-1");
  _window.Tap("Close");
  EXPECT_FALSE(_window.IsOpen());
  _window.PressF1();
  _window.Tap("meta test tools");
  _window.Tap("Use map id-1");
  EXPECT_EQ(levels, "0110");
  _window.PressF1();
  EXPECT_FALSE(_window.IsOpen());
  EXPECT_THAT(_log.Complaints(), testing::Each(testing::HasSubstr("toggle test text is unchecked")));
  _log = TestLog();
}

TEST_P(DebugToolsTest, OpenForModeratorsOnly) {
  for (const UserRoleCode role : {UserRoleCode::User, UserRoleCode::Bot}) {
    _client.User.UserRole = role;
    _window.PressF1();
    EXPECT_FALSE(_window.IsOpen());
  }
  _client.User.UserRole = UserRoleCode::Admin;
  Touch(1, 4, TouchPhase::Began);
  Touch(5, 5, TouchPhase::Began);
  EXPECT_FALSE(_window.IsOpen()) << "the fingers must touch at the same time";
  Touch(1, 5, TouchPhase::Ended);
  Touch(1, 5, TouchPhase::Began);
  EXPECT_TRUE(_window.IsOpen());
  Touch(1, 5, TouchPhase::Ended);
}

INSTANTIATE_TEST_SUITE_P(Windows, DebugToolsTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
