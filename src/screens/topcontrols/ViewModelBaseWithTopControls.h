#pragma once

#include <memory>

#include "screens/topcontrols/TopControlsContainer.h"

namespace kelpo {

// The view model of a menu screen. While it lives, the bar stands above it.
template <typename TModel>
class ViewModelBaseWithTopControls : public ScreenViewModel<TModel> {
 public:
  using ScreenViewModel<TModel>::ScreenViewModel;

 protected:
  // A screen that overrides these two calls them first.
  void OnInitialize() override {
    _topControls = this->Services.Screens.template ShowView<TopControlsContainerViewModel>();
    if (_topControls == nullptr) return;
    _topControls->ShowBackButton = ShowBackButton();
    _topControls->ShowCurrenciesPanel = ShowCurrencyPanel();
  }
  void OnDispose() override {
    if (_topControls != nullptr) _topControls->Dispose();  // also when something covers it
  }

 private:
  virtual bool ShowBackButton() const { return false; }
  virtual bool ShowCurrencyPanel() const { return false; }

  std::shared_ptr<TopControlsContainerModel> _topControls;
};

}  // namespace kelpo
