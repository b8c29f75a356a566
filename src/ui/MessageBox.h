#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/Collections.h"
#include "ui/Command.h"
#include "ui/UIManager.h"

namespace kelpo {

struct MessageBoxButton {
  std::string Caption;
  std::function<void()> Action = nullptr;
  bool IsDefault = false;
  bool AutoClose = true;  // pressing it closes the box, after its action
};

class MessageBoxButtonModel final : public ModelBase {
 public:
  MessageBoxButtonModel(class MessageBoxModel& box, MessageBoxButton button)
      : _box(box), _button(std::move(button)) {}

  Computed<std::string> Caption{this, "Caption", [this] { return _button.Caption; }};
  Computed<bool> IsDefault{this, "IsDefault", [this] { return _button.IsDefault; }};
  Command ClickHandler{this, "ClickHandler", [this] { Click(); }};

 private:
  void Click();

  MessageBoxModel& _box;
  const MessageBoxButton _button;
};

// A message that covers everything until the player has answered it.
class MessageBoxModel final : public ModelBase {
 public:
  Reactive<std::string> Title{this, "Title"};
  Reactive<std::string> Message{this, "Message"};
  // They stay when another box covers this one, but not when it has been answered.
  ModelCollection<MessageBoxButtonModel> Buttons;

  void AddButton(MessageBoxButton button);
  void Close();  // as if the default button was pressed, or else the first one; nothing if there is none
};

class MessageBoxViewModel final : public ViewModelBase<MessageBoxModel> {
 public:
  using ViewModelBase::ViewModelBase;
  ViewModelCollection<ViewModelBase<MessageBoxButtonModel>> Buttons{this, "Buttons"};
  Command CloseClickHandler{this, "CloseClickHandler", [this] { Model->Close(); }};

 private:
  void OnInitialize() override { Buttons.Bind(Model->Buttons).AddTo(Alive); }
};

// Shows a message, with a button for each answer:
//
//     SystemMessage(screens, Localize("SERVER_ERROR"), error, {{Localize("BUTTON_OKAY_TEXT"), close}});
//
// Returns null if it can't be shown; the log has the reason.
std::shared_ptr<MessageBoxModel> SystemMessage(UIManager& screens, const std::string& title,
                                               const std::string& message,
                                               const std::vector<MessageBoxButton>& buttons);

}  // namespace kelpo
