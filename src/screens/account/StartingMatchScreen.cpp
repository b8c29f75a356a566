#include "screens/account/StartingMatchScreen.h"

#include <algorithm>

#include "engine/device/Settings.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

void StartingMatchViewModel::OnInitialize() {
  _lastSeconds = std::numeric_limits<int>::max();
  FollowAny(Model->CountdownSeconds, Model->CountdownStarted)
      .Subscribe([this](int seconds, bool hasStarted) { UpdateCountDown(seconds, hasStarted); })
      .AddTo(Alive);
}

void StartingMatchViewModel::UpdateCountDown(int seconds, bool hasStarted) {
  if (!hasStarted) {
    MatchStartingLabel = "";
    CountdownLabel = Localize("WAITING_TEXT");
    return;
  }
  seconds = std::max(seconds, 0);
  if (seconds >= _lastSeconds) return;
  _lastSeconds = seconds;
  if (seconds > 0) {
    Services.Events.Publish<GameViewEventMatchStartCountdownChanged>();
    MatchStartingLabel = Localize("MATCH_STARTS_TEXT");
    CountdownLabel = std::to_string(seconds);
  } else {
    Services.Events.Publish<GameViewEventMatchStartCountdownZero>();
    CountBattle();
    MatchStartingLabel = "";
    CountdownLabel = Localize("COUNTDOWN_FINISH_TEXT");
  }
}

void StartingMatchViewModel::CountBattle() {
  const int battles = Services.Settings.FindInt("BattleCount").value_or(0) + 1;
  Services.Settings.Set("BattleCount", battles);
  Services.SetSharedProperty("battles_started", battles);
}

}  // namespace kelpo
