#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/input/UserInput.h"
#include "engine/stage/ObjectTemplate.h"
#include "engine/widgets/Button.h"
#include "support/TestLog.h"
#include "ui/fixtures/ClubScreen.h"
#include "ui/fixtures/Gallery.h"
#include "ui/widgets/Preloader.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class WindowTest : public testing::TestWithParam<GalleryWindow> {};

// Shows a screen with everything that a screen can have, and then a message box above it.
TEST_P(WindowTest, ShowsACompleteScreen) {
  const TestLog log;
  Stage stage;
  Gallery gallery(stage, GetParam());
  gallery.Screens.Add<ClubViewModel>({"prefabs_screens_clubscreen"}, [&] {
    return std::make_shared<ClubViewModel>(std::make_shared<ClubModel>(), gallery.Screens, gallery.Texts);
  });
  gallery.Screens.Add<MessageBoxViewModel>({"prefabs_screens_messagebox", UILayers::System}, [] {
    return std::make_shared<MessageBoxViewModel>(std::make_shared<MessageBoxModel>());
  });
  const auto club = gallery.Screens.ShowView<ClubViewModel>();
  ASSERT_NE(club, nullptr);
  Populate(*club);
  gallery.Run();
  gallery.Save("club");
  EXPECT_THAT(gallery.Flaws(), IsEmpty());

  const auto isAsking = [&] { return stage.ActiveScene().Root().FindBelow("MessageBox") != nullptr; };
  const auto press = [&](const char* key, bool isHeld = true) {
    stage.The<UserInput>().SetKey(key, isHeld);
    gallery.Run();
  };
  for (const char* key : {"Return", "Escape"}) {
    SCOPED_TRACE(key);
    press("Escape");  // leaves the club, which needs an answer
    ASSERT_TRUE(isAsking());
    gallery.Save("box");
    EXPECT_THAT(gallery.Flaws(), IsEmpty());
    press("Escape", false);
    EXPECT_TRUE(isAsking()) << "the key was already held when the question appeared";
    press(key);
    EXPECT_FALSE(isAsking());
    press(key, false);
  }
  EXPECT_THAT(log.Complaints(), IsEmpty());
}

TEST(GalleryTest, ShowsTheLoadingScreen) {
  Stage stage;
  Gallery gallery(stage, GalleryWindows[2]);
  SceneObject& screen = gallery.Library.Find<ObjectTemplate>("prefabs_screens_loadingscreen")
                            ->Clone(stage.ActiveScene().Root());
  screen.Get<Preloader>()->Enable();
  screen.Get<Preloader>()->SetProgress(0.42f);
  gallery.Run(3);
  gallery.Save("loading");
  EXPECT_THAT(gallery.Flaws(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Windows, WindowTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
