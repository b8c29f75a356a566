#include "engine/input/UserInput.h"
#include "engine/widgets/Label.h"
#include "screens/fixtures/Menus.h"
#include "screens/title/TitleScreen.h"

namespace kelpo {
namespace {

class MenusTest : public Menus, public testing::WithParamInterface<GalleryWindow> {
 protected:
  MenusTest() : Menus(GetParam()) { _services.Screens.ShowView<TitleScreenViewModel>(); }

  void Press(const char* key) {
    for (const bool isHeld : {true, false}) {
      _headless.Stage.The<UserInput>().SetKey(key, isHeld);
      Settle();
    }
  }
};

// Goes through all menus, by taps on what is visible.
TEST_P(MenusTest, OpenAndCloseEveryScreen) {
  Look("title");
  Tap("Location");
  Look("schedule");
  const std::string threeDaysAgo = Find("Locations").FindBelow("DayName")->Get<Label>()->Text;
  EXPECT_THAT(threeDaysAgo, testing::StartsWith("Over"));
  Press("Escape");
  Tap("Shop");
  Look("shop");
  Tap("BackButton");
  Tap("Skins");
  Look("skins");
  Tap("BackButton");

  _server.On<ChangeNameOperationRequest>([this](const ChangeNameOperationRequest& request) {
    _server.Profile.Name = request.Name;
    _server.Send(With(&GetProfileResponse::Diff, _server.Profile));
    _server.Send(ChangeNameOperationResponse());
  });
  Tap("PlayerName");
  Press("Escape");
  Tap("PlayerName");
  Look("registration");
  Tap("Continue");
  EXPECT_FALSE(Find("Error").Get<Label>()->Text->empty());  // "Ada" is too short
  _headless.Stage.The<UserInput>().Type("Grace");
  Press("Return");
  EXPECT_EQ(Find("PlayerName").Find("Text")->Get<Label>()->Text(), "Grace");
}

INSTANTIATE_TEST_SUITE_P(Windows, MenusTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
