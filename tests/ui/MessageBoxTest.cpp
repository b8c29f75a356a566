#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "ui/MessageBox.h"
#include "ui/fixtures/ScreenTest.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

class MessageBoxTest : public ScreenTest {
 protected:
  MessageBoxTest() {
    AddScreen<MessageBoxViewModel>({"box", UILayers::System}, R"({"Name": "Box",
      "Components": [{"Type": "Label", "Text": "{Title}"}],
      "Children": [{"Name": "Buttons", "Components": [{"Type": "CollectionBinding", "Items": "{Buttons}", "Templates": ["Button"]}],
       "Children": [{"Name": "Button", "Active": false, "Components": [
         {"Type": "Button", "Clicked": "{ClickHandler}"}, {"Type": "Label", "Text": "{Caption}"}]}]}]})");
  }
  // Presses the button with that caption; false when there is none.
  bool Press(const std::string& caption) {
    if (Find("Box") == nullptr) return false;
    for (auto* button : Find("Box")->AllBelow<Button>()) {
      if (button->Owner().Get<Label>()->Text() != caption) continue;
      button->Clicked();
      TheStage.RunFrame(16ms);
      return true;
    }
    return false;
  }
  std::vector<std::string> Done;
  MessageBoxButton Answer(const std::string& caption, bool isDefault = false, bool autoClose = true) {
    return {caption, [this, caption] { Done.push_back(caption); }, isDefault, autoClose};
  }
};

TEST_F(MessageBoxTest, ClosesAfterAnAnswer) {
  SystemMessage(Screens, "Hello", "", {Answer("Store", false, false), Answer("OK")});
  EXPECT_TRUE(Press("Store") && Press("Store") && Press("OK"));
  EXPECT_FALSE(Press("OK"));
  EXPECT_THAT(Done, ElementsAre("Store", "Store", "OK"));
}

TEST_F(MessageBoxTest, CoveredBoxesKeepTheirButtons) {
  SystemMessage(Screens, "First", "", {Answer("1")});
  SystemMessage(Screens, "Second", "", {Answer("2")});
  EXPECT_FALSE(Press("1"));
  EXPECT_TRUE(Press("2") && Press("1"));
  EXPECT_EQ(Find("Box"), nullptr);
}

TEST_F(MessageBoxTest, ClosePressesTheDefaultButton) {
  const auto box = SystemMessage(Screens, "", "", {Answer("A"), Answer("B", true)});
  box->Close(), box->Close();  // the second time, it has been answered
  SystemMessage(Screens, "", "", {Answer("C"), Answer("D")})->Close();
  SystemMessage(Screens, "", "", {})->Close();
  EXPECT_THAT(Done, ElementsAre("B", "C"));
}

TEST_F(MessageBoxTest, AnswersMayOpenAnotherBox) {
  SystemMessage(Screens, "Delete?", "",
                {{"Yes", [this] { SystemMessage(Screens, "Sure?", "", {Answer("Sure")}); }}});
  EXPECT_TRUE(Press("Yes") && Press("Sure"));
  EXPECT_EQ(Find("Box"), nullptr);
}

TEST_F(MessageBoxTest, AnswersMayCloseAllScreens) {
  SystemMessage(Screens, "", "", {{"Quit", [this] { Screens.CloseAll(); }}});
  EXPECT_TRUE(Press("Quit"));
  EXPECT_EQ(Find("Box"), nullptr);
}

}  // namespace
}  // namespace kelpo
