#include "debugging/DebugToolsScreen.h"

#include <algorithm>

#include "debugging/DebugToolsManager.h"

namespace kelpo {

// A toggle also applies its initial value.
void DebugToolsButtonModel::OnInitialize() {
  const auto presses = ButtonType == DebugToolsButtonType::Toggle ? Follow(IsToggled) : When(IsToggled);
  presses.Subscribe([this](bool isOn) { _data.Set(isOn); }).AddTo(Alive);
}

void DebugToolsCategoryModel::Select() {
  _window.ShowButtons(*this);
  IsSelected = true;
}

void DebugToolsModel::OnDispose() {
  Categories.Dispose();
  Buttons.Dispose();
}

void DebugToolsModel::ShowCategories(int step) {
  Categories.Dispose();
  if (_debugToolsManager.RefreshCategories()) {  // the shown buttons belonged to the old ones
    Buttons.Dispose();
    _categoryOffset = 0;
  }
  auto& all = _debugToolsManager.Categories();
  const int count = static_cast<int>(all.size());
  _categoryOffset = std::max(0, std::min(_categoryOffset + step, count - MaxVisibleCategories));
  for (int i = _categoryOffset; i < std::min(count, _categoryOffset + MaxVisibleCategories); ++i)
    Categories.AddNew(*this, all[static_cast<std::size_t>(i)]);
  if (Buttons.Count() == 0 && Categories.Count() > 0) ShowButtons(*Categories[0]);
}

void DebugToolsModel::ShowButtons(const DebugToolsCategoryModel& category) {
  for (const auto& each : Categories) each->IsSelected = false;
  Buttons.Dispose();
  for (DebugToolsButton& button : category.ButtonsData) Buttons.AddNew(button);
}

void DebugToolsViewModel::OnInitialize() {
  Categories.Bind(Model->Categories).AddTo(Alive);
  Buttons.Bind(Model->Buttons).AddTo(Alive);
}

}  // namespace kelpo
