#pragma once

#include "engine/widgets/TextField.h"

namespace kelpo {

// A text field whose on-screen keyboard can be opened and closed by the screen. It reports when the player
// closes the keyboard.
class RichTextInput final : public TextField {
 public:
  Field<bool> IsKeyboardVisible{this, "IsKeyboardVisible"};  // whether it should be open
  ComponentEvent<bool> KeyboardVisibilityChanged{this, "KeyboardVisibilityChanged"};

  void SetKeyboardVisibility(bool state);

 private:
  void OnStart() override { SelectsAll = true; }
  void OnUpdate() override;
  void OnFocusLost() override;
  void OnFocusGained() override;

  bool _currentKeyboardVisibility = false;  // whether it is open
};

}  // namespace kelpo
