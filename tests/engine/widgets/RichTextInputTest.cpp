#include "engine/fixtures/TestCanvas.h"
#include "engine/widgets/RichTextInput.h"

namespace kelpo {
namespace {

using RichTextInputTest = TestCanvas;

TEST_F(RichTextInputTest, FollowsTheOnScreenKeyboard) {
  auto& field = Place("Field", {0, 0, 300, 50}).Add<RichTextInput>();
  int changes = 0;
  field.KeyboardVisibilityChanged.Listen(&field, [&](bool) { ++changes; });
  field.IsKeyboardVisible = true;
  Run();
  EXPECT_TRUE(field.HasKeyboard());

  _stage.The<UserInput>().HasScreenKeyboard = true;
  _stage.Notify(AppChange::FocusLost);
  EXPECT_EQ(changes, 0);
  _stage.Notify(AppChange::FocusGained);
  EXPECT_EQ(changes, 1);
  EXPECT_FALSE(field.IsKeyboardVisible);
  EXPECT_FALSE(field.HasKeyboard());
  field.SetKeyboardVisibility(false);
  EXPECT_EQ(changes, 1);
}

}  // namespace
}  // namespace kelpo
