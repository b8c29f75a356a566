#pragma once

#include <gmock/gmock.h>

#include "client/fixtures/HeadlessClient.h"
#include "client/fixtures/ScriptedServer.h"
#include "foundation/fixtures/TestClock.h"

namespace kelpo {

// A client and a scripted server in one thread, on a clock that only Run moves.
class ClientTest : public testing::Test {
 protected:
  void Run(TimeSpan time) {
    constexpr TimeSpan Frame = 20ms;
    for (TimeSpan passed{}; passed < time; passed += Frame) {
      _clock.Pass(Frame);
      _network.Run();
      _headless.Stage.RunFrame(Frame);
    }
  }

  // Connects, and goes on to the menu.
  void LogIn() {
    _headless.Connect();
    Run(1s);
    _server.TakeMessageIds();
    _headless.TakeStates();
  }

  // Joins a room and returns one of its contexts.
  template <typename TContext>
  TContext& Enter(RoomTypeCode code) {
    _client.Rooms.RoomJoin(code);
    Run(1s);
    return *_client.Rooms.Room()->RequestContext<TContext>();
  }

  TestClock _clock;
  MemoryNetwork _network;
  ScriptedServer _server{_network.MakeServer};
  HeadlessClient _headless{_clock, _network.MakeClient};
  GameController& _client = _headless.Client;
};

}  // namespace kelpo
