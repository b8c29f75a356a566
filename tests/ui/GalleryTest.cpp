#include <gmock/gmock.h>
#include <gtest/gtest.h>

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

struct Window {
  const char* Name;
  int Width, Height;
  bool HasLongTexts = false;
};

class WindowTest : public testing::TestWithParam<Window> {};

// Everything that a screen can have, with a message box above it at last.
TEST_P(WindowTest, ShowsAWholeScreen) {
  const TestLog log;
  Gallery gallery(GetParam().Width, GetParam().Height, GetParam().HasLongTexts);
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
  gallery.Save(std::string("club_") + GetParam().Name);
  EXPECT_THAT(gallery.Flaws(), IsEmpty());

  SceneObject& screen = *gallery.TheStage.ActiveScene().Root().Find("Club");
  screen.Find("Leave")->Get<Button>()->Clicked();
  gallery.Run();
  gallery.Save(std::string("box_") + GetParam().Name);
  EXPECT_THAT(gallery.Flaws(), IsEmpty());
  EXPECT_THAT(log.Complaints(), IsEmpty());
}

TEST(GalleryTest, ShowsTheLoadingScreen) {
  Gallery gallery(1680, 720);
  SceneObject& screen = gallery.Library.Find<ObjectTemplate>("prefabs_screens_loadingscreen")
                            ->Clone(gallery.TheStage.ActiveScene().Root());
  screen.Get<Preloader>()->Enable();
  screen.Get<Preloader>()->SetProgress(0.42f);
  gallery.Run(3);
  gallery.Save("loading");
  EXPECT_THAT(gallery.Flaws(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Windows, WindowTest,
                         testing::Values(Window{"usual", 1280, 720}, Window{"narrow", 960, 720},
                                         Window{"wide", 1680, 720}, Window{"upright", 720, 1280},
                                         Window{"long", 1280, 720, true}),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
