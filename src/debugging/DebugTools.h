#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/Enumeration.h"

namespace kelpo {

ENUMERATION(DebugToolsButtonType, "Game.Client.UI.Models.DebugTools.Datas", Button = 0, Toggle)

// A button or toggle of the developers' tools.
struct DebugToolsButton {
  std::string Name;
  DebugToolsButtonType ButtonType{};
  std::function<void(bool isOn)> OnToggled;
  bool IsToggled = false;

  static DebugToolsButton Button(std::string name, std::function<void()> action) {
    return {std::move(name), DebugToolsButtonType::Button, [action = std::move(action)](bool) { action(); }};
  }
  static DebugToolsButton Toggle(std::string name, std::function<void(bool isOn)> onToggled) {
    return {std::move(name), DebugToolsButtonType::Toggle, std::move(onToggled)};
  }

  // Calls OnToggled, even if the value stays the same.
  void Set(bool isOn) { OnToggled(IsToggled = isOn); }
};

// A group of buttons with its own tab.
struct DebugToolsCategory {
  std::string Name;
  std::vector<DebugToolsButton> ButtonsData;
};

}  // namespace kelpo
