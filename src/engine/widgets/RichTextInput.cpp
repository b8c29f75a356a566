#include "engine/widgets/RichTextInput.h"

#include <utility>

namespace kelpo {

void RichTextInput::SetKeyboardVisibility(bool state) {
  if (IsKeyboardVisible == state) return;
  IsKeyboardVisible = state;
  KeyboardVisibilityChanged(state);
}

// Tries again in every frame until the keyboard is as it should be.
void RichTextInput::OnUpdate() {
  if (IsKeyboardVisible != _currentKeyboardVisibility) IsKeyboardVisible ? Activate() : Deactivate();
  TextField::OnUpdate();
}

// Opening the keyboard takes the focus from the application, and closing it gives it back.
void RichTextInput::OnFocusLost() {
  if (!HasScreenKeyboard()) return;
  _currentKeyboardVisibility = true;
  SetKeyboardVisibility(true);
}

void RichTextInput::OnFocusGained() {
  if (!std::exchange(_currentKeyboardVisibility, false)) return;
  SetKeyboardVisibility(false);
  Deactivate();
}

}  // namespace kelpo
