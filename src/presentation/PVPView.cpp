#include "presentation/PVPView.h"

#include "client/contexts/MatchContext.h"
#include "client/link/PingHandler.h"
#include "foundation/LogManager.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "screens/account/StartingMatchScreen.h"
#include "screens/results/MatchResultsScreen.h"
#include "ui/UIManager.h"

namespace kelpo {

void PVPView::OnInitializing(const BaseBattleRoom& room) {
  // The match's world doesn't report the end of the match to the HUD, so the HUD is closed here.
  When(room.RequestContext<MatchContext>()->Results)
      .Subscribe([this, world = &room.SharedCore->Domain](const auto&) {
        Services.Sounds.Mapper.StopAllSounds("SFX");
        if (auto* display = world->Get<MainHUDAntiCoreProxy>()) display->Close();
        Services.Screens.ShowView<MatchResultsViewModel>();
        Services.Stage.ShowsMenu = true;
      })
      .AddTo(Alive);
  _ping.Initialize();
  Follow(_ping.IsBadConnection)
      .Subscribe([](bool isBad) {
        Warn(LogOf<PVPView>(), std::string("!!!Bad Connection!!! ") + (isBad ? "True" : "False"));
      })
      .AddTo(Alive);
  Follow(_ping.IsCriticalPing)
      .Subscribe([](bool isCritical) {
        if (isCritical) Error(LogOf<PVPView>(), "!!!Critical Connection!!!");
      })
      .AddTo(Alive);
  // Ends after the subscriptions: they would report its reset as a good connection.
  Disposable::Of([&ping = _ping] { ping.Dispose(); }).AddTo(Alive);
}

void PVPView::OnMatchStateChangedHandler(MatchState state) {
  BattleViewBase::OnMatchStateChangedHandler(state);
  if (state == MatchState::InProgress) return HideStartingMatchScreen();
  if (state != MatchState::Waiting && state != MatchState::Starting) return;
  if (_startingMatch == nullptr) _startingMatch = Services.Screens.ShowView<StartingMatchViewModel>();
  if (_startingMatch == nullptr) return;
  _startingMatch->CountdownSeconds = MatchListener->StartCountdownSecond();
  _startingMatch->CountdownStarted = state == MatchState::Starting;
}

void PVPView::OnStartCountdownSecondChangeHandler(int seconds) {
  BattleViewBase::OnStartCountdownSecondChangeHandler(seconds);
  if (_startingMatch != nullptr) _startingMatch->CountdownSeconds = seconds;
}

void PVPView::HideStartingMatchScreen() {
  if (const auto screen = std::exchange(_startingMatch, nullptr)) screen->Dispose();
}

void PVPView::OnDispose() { HideStartingMatchScreen(); }

}  // namespace kelpo
