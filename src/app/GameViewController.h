#pragma once

#include "client/login/GameStateMachine.h"
#include "reactive/CompositeDisposable.h"

namespace kelpo {

class GameController;
class Preloader;
class UIManager;

// Shows each room that the server puts the player into: its screen, or the match in it. Between two rooms
// there is the loading screen.
class GameViewController {
 public:
  GameViewController(GameController& client, UIManager& screens, Preloader& preloader);
  GameViewController(const GameViewController&) = delete;
  GameViewController& operator=(const GameViewController&) = delete;

 private:
  void OnRoomReady(RoomTypeCode room);
  void OnStateChanged(GameState state);

  GameController& _client;
  UIManager& _screens;
  Preloader& _preloader;
  CompositeDisposable _subscriptions;
};

}  // namespace kelpo
