#include "engine/widgets/CanvasGroup.h"
#include "ui/fixtures/ScreenTest.h"
#include "ui/widgets/Preloader.h"

namespace kelpo {
namespace {

class PreloaderTest : public ScreenTest {
 protected:
  PreloaderTest() {
    Templates.Texts["loading"] = R"({"Name": "Loading", "Active": false, "Components": [
        {"Type": "RectTransform"},
        {"Type": "Preloader", "Filler": "Bar/Fill", "Text": "Bar/Text", "Video": "Video", "StaticView": "Still", "ProgressHolder": "Bar"}],
      "Children": [{"Name": "Video", "Components": [{"Type": "VideoPlayer"}]}, {"Name": "Still"},
       {"Name": "Content", "Components": [{"Type": "CanvasGroup"}]},
       {"Name": "Bar", "Components": [{"Type": "RectTransform"}], "Children": [
         {"Name": "Fill", "Components": [{"Type": "RectTransform", "AnchorMin": [0, 0], "AnchorMax": [1, 1]}]},
         {"Name": "Text", "Components": [{"Type": "Label"}]}]}]})";
    Screen = &Templates.Find<ObjectTemplate>("loading")->Clone(TheStage.ActiveScene().Root());
    Loading = Screen->Get<Preloader>();
  }
  std::string After(TimeSpan time) {
    for (; time > TimeSpan::zero(); time -= 100ms) TheStage.RunFrame(100ms);
    return Loading->Text->Text;
  }
  SceneObject* Screen;
  Preloader* Loading;
};

TEST_F(PreloaderTest, AdvancesByItselfAndNeverGoesBack) {
  Loading->Enable();
  EXPECT_EQ(Loading->Text->Text(), "0 %");
  EXPECT_EQ(After(1500ms), "27 %");
  EXPECT_EQ(After(1500ms), "53 %");
  Loading->SetProgress(0.7f);
  Loading->SetProgress(0.4f);
  Loading->SetProgressView(true);  // the progress goes on from where it was
  EXPECT_EQ(After(3s), "70 %");
  EXPECT_EQ(After(1s), "73 %");
  EXPECT_EQ(After(9s), "83 %");
  Loading->SetProgress(1.5f);
  EXPECT_EQ(After(1s), "100 %");
  EXPECT_EQ(Loading->Filler->AnchorMax->x, 1);
  Loading->Disable();
  Loading->Enable();
  EXPECT_EQ(Loading->Text->Text(), "0 %");
}

TEST_F(PreloaderTest, ShowsAStillUntilTheVideoStarts) {
  for (int i = 0; i < 2; ++i) {
    Loading->Enable();
    EXPECT_TRUE(Screen->Find("Still")->IsActive());
    After(300ms);
    EXPECT_FALSE(Screen->Find("Still")->IsActive());
    Loading->Disable();
  }
}

TEST_F(PreloaderTest, ShowsItsContentOnlyWhenLoadingTakesLonger) {
  const CanvasGroup& content = *Screen->Find("Content")->Get<CanvasGroup>();
  for (int i = 0; i < 2; ++i) {
    Loading->Enable();
    After(900ms);
    EXPECT_EQ(content.Alpha, 0);
    After(400ms);
    EXPECT_EQ(content.Alpha, 1);
    Loading->Disable();
  }
}

}  // namespace
}  // namespace kelpo
