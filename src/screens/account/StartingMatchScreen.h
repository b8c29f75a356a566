#pragma once

#include <limits>
#include <string>

#include "screens/ScreenViewModel.h"

namespace kelpo {

// What is seen between joining a match and its start. Whoever runs the match says how far it is.
class StartingMatchModel final : public ModelBase {
 public:
  explicit StartingMatchModel(const ScreenServices&) {}

  Reactive<int> CountdownSeconds{this, "CountdownSeconds"};
  Reactive<bool> CountdownStarted{this, "CountdownStarted"};  // or players are missing
};

// It only counts down, and counts the battle when it comes to the end.
class StartingMatchViewModel final : public ScreenViewModel<StartingMatchModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Reactive<std::string> MatchStartingLabel{this, "MatchStartingLabel"};
  Reactive<std::string> CountdownLabel{this, "CountdownLabel"};
  Command OnMatchStart{this, "OnMatchStart", [] {}};  // for the template

 private:
  void OnInitialize() override;
  void UpdateCountDown(int seconds, bool hasStarted);
  void CountBattle();

  int _lastSeconds = 0;
};

}  // namespace kelpo
