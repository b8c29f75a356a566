#pragma once

#include <string>
#include <vector>

#include "client/contexts/UserProfileContext.h"
#include "foundation/Link.h"
#include "screens/ScreenViewModel.h"

namespace kelpo {

// The bar at the top of the menus: the player's name, level and currencies, and the back button.
class TopControlsContainerModel final : public ModelBase {
 public:
  explicit TopControlsContainerModel(const ScreenServices& services) : _services(services) {}

  Computed<std::string> Name{this, "Name", [this] { return _profile->Name(); }};
  Computed<int> Level{this, "Level", [this] { return _profile->Level(); }};
  Computed<int> CurrentExperience{this, "CurrentExperience",
                                  [this] { return _profile->CurrentExperience(); }};
  Computed<int> TargetExperience{this, "TargetExperience", [this] { return _profile->TargetExperience(); }};
  Computed<int> Rating{this, "Rating", [this] { return _profile->Rating(); }};
  Computed<int> SoftCurrency{this, "SoftCurrency", [this] { return _profile->SoftCurrency(); }};
  Computed<int> HardCurrency{this, "HardCurrency", [this] { return _profile->HardCurrency(); }};

  // Set by the screen below.
  Reactive<bool> ShowBackButton{this, "ShowBackButton"};
  Reactive<bool> ShowCurrenciesPanel{this, "ShowCurrenciesPanel"};

  void BackButtonClicked() { _services.Screens.PopView(); }

 private:
  void OnInitialize() override;
  void OnDispose() override { _profile = nullptr; }

  const ScreenServices& _services;
  Link<UserProfileContext> _profile = nullptr;
};

class TopControlsContainerViewModel final : public ScreenViewModel<TopControlsContainerModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Computed<std::vector<std::string>> ControlsGroups{this, "ControlsGroups", [this] { return Groups(); }};
  Text Level{this, "Level", [this] { return std::to_string(Model->Level); }};
  Text ExperienceValue{this, "ExperienceValue", [this] {
                         return std::to_string(Model->CurrentExperience) + "/" +
                                std::to_string(Model->TargetExperience);
                       }};
  Computed<float> ExperienceFillAmount{
      this, "ExperienceFillAmount",
      [this] { return float(Model->CurrentExperience) / float(Model->TargetExperience); }};
  Text Rating{this, "Rating", [this] { return std::to_string(Model->Rating); }};
  Text SoftCurrency{this, "SoftCurrency", [this] { return std::to_string(Model->SoftCurrency); }};
  Text HardCurrency{this, "HardCurrency", [this] { return std::to_string(Model->HardCurrency); }};
  Command BackButtonClickHandler{this, "BackButtonClickHandler", [this] { Model->BackButtonClicked(); }};

 private:
  std::vector<std::string> Groups() const;
};

}  // namespace kelpo
