#pragma once

#include <string>

#include "client/ClientGameEvents.h"
#include "client/login/GameStateMachine.h"
#include "definitions/ServerDiscoveryMessages.h"
#include "foundation/Coroutine.h"
#include "protocol/ConnectionMessages.h"
#include "reactive/CompositeDisposable.h"

namespace kelpo {

class Game;

// Leads every start of the game to the first room, not only in tests: finds a server, connects, receives the
// definitions, and loads the first resources. Any failure shows one message box, whose button starts again.
class TestLauncher {
 public:
  explicit TestLauncher(Game& game) : _game(game) {}
  TestLauncher(const TestLauncher&) = delete;
  TestLauncher& operator=(const TestLauncher&) = delete;
  ~TestLauncher();

  void Launch();
  void Pause(bool isPaused);
  void SelectServer(int serverIndex);

 private:
  using Failure = GameEventFailure::Code;
  // The keys of a box's texts.
  struct Box {
    const char* Title;
    const char* Message;
    const char* Button;
  };
  static const Box Fatal, Network, NoServers;

  Coroutine Discover();
  Coroutine WaitForDefinitions();
  void OnServers(const ServerDiscoveryResponse& response);
  void OnDefinitions(const DefsResponse& response);
  void OnConnectionError(DisconnectCodes code);

  Coroutine Load();
  Coroutine EnterFirstRoom();
  std::vector<std::string> BaseResources() const;
  int TodaysLevel() const;
  std::string TodaysMenuPicture() const;  // the picture of the level in menus

  void AskForUpdate();
  void Fail(Failure code, const std::string& log, const Box& box = Fatal, bool clearsCache = false);
  void Stop(const std::string& log, const Box& box, bool clearsCache);  // like Fail, but without a game event
  void ShowBox(const Box& box, bool clearsCache);
  bool IsReadingResults() const;
  void Restart(bool clearsCache);

  Game& _game;
  std::string _resourceDir;
  bool _isFatalErrorShown = false;
  std::uint64_t _loading = 0;  // tag of the launcher's coroutines
  CompositeDisposable _subscriptions;
};

}  // namespace kelpo
