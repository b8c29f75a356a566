#pragma once

#include "presentation/BattleViewBase.h"

namespace kelpo {

class PingHandler;
class StartingMatchModel;

// Shows a match with other players, from the waiting screen to the results.
class PVPView final : public BattleViewBase {
 public:
  PVPView(const BattleViewServices& services, PingHandler& ping) : BattleViewBase(services), _ping(ping) {}
  ~PVPView() override { Dispose(); }

 private:
  void OnInitializing(const BaseBattleRoom& room) override;
  void OnDispose() override;
  void OnStartCountdownSecondChangeHandler(int seconds) override;
  void OnMatchStateChangedHandler(MatchState state) override;
  void HideStartingMatchScreen();

  PingHandler& _ping;
  std::shared_ptr<StartingMatchModel> _startingMatch;  // while its screen is shown
};

}  // namespace kelpo
