#include "ui/MessageBox.h"

#include <algorithm>

namespace kelpo {

void MessageBoxButtonModel::Click() {
  const auto self = shared_from_this();
  const auto box = _box.shared_from_this();
  if (_button.Action) _button.Action();
  if (!_button.AutoClose) return;
  _box.Dispose();  // even if another box covers it now: it won't come back
  _box.Buttons.Dispose();
}

void MessageBoxModel::AddButton(MessageBoxButton button) { Buttons.AddNew(*this, std::move(button)); }

void MessageBoxModel::Close() {
  const auto usual = std::ranges::find_if(Buttons, [](const auto& button) { return button->IsDefault(); });
  if (Buttons.Count() > 0) (usual == Buttons.end() ? Buttons[0] : *usual)->ClickHandler();
}

std::shared_ptr<MessageBoxModel> SystemMessage(UIManager& screens, const std::string& title,
                                               const std::string& message,
                                               const std::vector<MessageBoxButton>& buttons) {
  const auto box = screens.ShowView<MessageBoxViewModel>();
  if (box == nullptr) return nullptr;
  box->Title = title;
  box->Message = message;
  for (const auto& button : buttons) box->AddButton(button);
  return box;
}

}  // namespace kelpo
