#pragma once

#include <string>

#include "debugging/DebugTools.h"
#include "protocol/Form.h"
#include "ui/Collections.h"
#include "ui/Command.h"

namespace kelpo {

class DebugToolsManager;
class DebugToolsModel;

class DebugToolsButtonModel final : public ModelBase {
  DebugToolsButton& _data;

 public:
  explicit DebugToolsButtonModel(DebugToolsButton& data) : _data(data) {}

  Reactive<std::string> Name{this, "Name", _data.Name};
  Reactive<DebugToolsButtonType> ButtonType{this, "ButtonType", _data.ButtonType};
  Reactive<bool> IsToggled{this, "IsToggled", _data.IsToggled};

 private:
  void OnInitialize() override;
};

// A category of tools: a tab of the window.
class DebugToolsCategoryModel final : public ModelBase {
 public:
  DebugToolsCategoryModel(DebugToolsModel& window, DebugToolsCategory& data)
      : ButtonsData(data.ButtonsData), Name(this, "Name", data.Name), _window(window) {}

  std::vector<DebugToolsButton>& ButtonsData;
  Reactive<std::string> Name;
  Reactive<bool> IsSelected{this, "IsSelected"};

  void Select();

 private:
  DebugToolsModel& _window;
};

// The window of the developers' tools: tabs for some of the categories, and the buttons of the selected one.
class DebugToolsModel final : public ModelBase {
 public:
  static constexpr int MaxVisibleCategories = 4;

  explicit DebugToolsModel(DebugToolsManager& manager) : _debugToolsManager(manager) {}

  ModelCollection<DebugToolsCategoryModel> Categories;
  ModelCollection<DebugToolsButtonModel> Buttons;

  void ShowCategories(int step);  // scrolls the tabs by so many
  void ShowButtons(const DebugToolsCategoryModel& category);

 private:
  void OnInitialize() override { ShowCategories(0); }
  void OnDispose() override;

  DebugToolsManager& _debugToolsManager;
  int _categoryOffset = 0;
};

class DebugToolsButtonViewModel final : public ViewModelBase<DebugToolsButtonModel> {
 public:
  using ViewModelBase::ViewModelBase;

  Computed<std::string> ToggleText{this, "ToggleText", [this] { return Model->IsToggled ? "on" : "off"; }};
  Computed<std::string> ButtonType{this, "ButtonType", [this] { return NameOf(Model->ButtonType()); }};
  Command OnClickHandler{this, "OnClickHandler", [this] { Model->IsToggled = !Model->IsToggled; }};
};

class DebugToolsCategoryViewModel final : public ViewModelBase<DebugToolsCategoryModel> {
 public:
  using ViewModelBase::ViewModelBase;

  Command OnSelectHandler{this, "OnSelectHandler", [this] { Model->Select(); }};
};

class DebugToolsViewModel final : public ViewModelBase<DebugToolsModel> {
 public:
  using ViewModelBase::ViewModelBase;

  ViewModelCollection<DebugToolsCategoryViewModel> Categories{this, "Categories"};
  ViewModelCollection<DebugToolsButtonViewModel> Buttons{this, "Buttons"};
  Command NextCategoriesClickHandler{this, "NextCategoriesClickHandler",
                                     [this] { Model->ShowCategories(1); }};
  Command PreviousCategoriesClickHandler{this, "PreviousCategoriesClickHandler",
                                         [this] { Model->ShowCategories(-1); }};
  Command CloseClickHandler{this, "CloseClickHandler", [this] { Model->Dispose(); }};

 private:
  void OnInitialize() override;
};

}  // namespace kelpo
