#pragma once

#include <memory>

#include "screens/topcontrols/TopControlsContainer.h"

namespace kelpo {

// The view model of a menu screen with the bar at the top (TopControlsContainer).
template <typename TModel>
class ViewModelBaseWithTopControls : public ScreenViewModel<TModel> {
 public:
  using ScreenViewModel<TModel>::ScreenViewModel;

 protected:
  // Overrides must call these first.
  void OnInitialize() override {
    _topControls = this->Services.Screens.template ShowView<TopControlsContainerViewModel>();
    if (_topControls == nullptr) return;
    _topControls->ShowBackButton = ShowBackButton();
    _topControls->ShowCurrenciesPanel = ShowCurrencyPanel();
  }
  void OnDispose() override {
    // This is also called when another screen covers this one.
    if (_topControls != nullptr) _topControls->Dispose();
  }

 private:
  virtual bool ShowBackButton() const { return false; }
  virtual bool ShowCurrencyPanel() const { return false; }

  std::shared_ptr<TopControlsContainerModel> _topControls;
};

}  // namespace kelpo
