#pragma once

#include "engine/widgets/TextField.h"

namespace kelpo {

// A text field that lets a view model open and close the on-screen keyboard. It reports when the player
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
