#pragma once

#include <limits>
#include <string>

#include "screens/ScreenViewModel.h"

namespace kelpo {

// Shown between joining a match and its start. The match's view sets these values.
class StartingMatchModel final : public ModelBase {
 public:
  explicit StartingMatchModel(const ScreenServices&) {}

  Reactive<int> CountdownSeconds{this, "CountdownSeconds"};
  Reactive<bool> CountdownStarted{this, "CountdownStarted"};  // false: players are still missing
};

// Shows the countdown, which never goes up again. At 0, it increases the number of battles in the settings.
class StartingMatchViewModel final : public ScreenViewModel<StartingMatchModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Reactive<std::string> MatchStartingLabel{this, "MatchStartingLabel"};
  Reactive<std::string> CountdownLabel{this, "CountdownLabel"};
  Command OnMatchStart{this, "OnMatchStart", [] {}};  // only for the template

 private:
  void OnInitialize() override;
  void UpdateCountDown(int seconds, bool hasStarted);
  void CountBattle();

  int _lastSeconds = 0;
};

}  // namespace kelpo
