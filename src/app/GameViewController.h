#pragma once

#include "client/login/GameStateMachine.h"
#include "presentation/PVPView.h"
#include "presentation/TutorialView.h"

namespace kelpo {

class GameController;

// Shows each room that the server puts the player into: its screen, or the match in it. Between two rooms
// there is the loading screen.
class GameViewController {
 public:
  GameViewController(GameController& client, const BattleViewServices& services);
  GameViewController(const GameViewController&) = delete;
  GameViewController& operator=(const GameViewController&) = delete;

  bool IsLoading() const;  // a match is being loaded

 private:
  template <typename TViewModel>
  bool Show();
  template <typename TRoom>
  void ShowMatch(BattleViewBase& view);
  void OnRoomReady(RoomTypeCode room);
  void OnStateChanged(GameState state);
  void DisposeMatches();

  GameController& _client;
  Stage& _stage;
  UIManager& _screens;
  Preloader& _preloader;
  PVPView _pvp;
  TutorialView _tutorial;
  CompositeDisposable _subscriptions;
};

}  // namespace kelpo
