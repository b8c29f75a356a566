#pragma once

#include "engine/widgets/TextField.h"

namespace kelpo {

// A text field whose keyboard a screen can ask for, and that tells the screen when the player closed it.
class RichTextInput final : public TextField {
 public:
  Field<bool> IsKeyboardVisible{this, "IsKeyboardVisible"};  // as it is wanted
  ComponentEvent<bool> KeyboardVisibilityChanged{this, "KeyboardVisibilityChanged"};

  void SetKeyboardVisibility(bool state);

 private:
  void OnStart() override { SelectsAll = true; }
  void OnUpdate() override;
  void OnFocusLost() override;
  void OnFocusGained() override;

  bool _currentKeyboardVisibility = false;  // as it was last seen on the screen
};

}  // namespace kelpo
