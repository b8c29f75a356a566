#include "client/login/ServerWatch.h"

#include "client/login/GameController.h"

namespace kelpo {
namespace {

// The ids of two kinds of pings whose time isn't measured. Those of measured ones start at 0.
constexpr int FirstPing = -1, LaterPing = -2;

}  // namespace

ServerWatch::ServerWatch(GameController& client)
    : _client(client), _tag(client.Services.Routines.NewCoroutineTag()) {}

void ServerWatch::Start() {
  _isServerAnsweringPings = false;
  _client.Api.HandleMessage(this, &ServerWatch::HandlePing);
  _client.Api.Ping(FirstPing);
  _client.Services.Routines.RunCoroutine(Watch(), _tag);
}

void ServerWatch::Stop() {
  _client.Services.Routines.KillCoroutines(_tag);
  _client.Api.RemoveAllHandlers(this);
}

void ServerWatch::HandlePing(const PingDtoA2A& answer) {
  if (answer.RequestId == FirstPing) _isServerAnsweringPings = true;
}

Coroutine ServerWatch::Watch() {
  constexpr int MaxMissedAnswers = 10;
  const auto mayBeSilent = [this] { return !_isServerAnsweringPings && _client.Link.IsConnected(); };
  DateTime heard = _client.Link.LastArrival();
  for (int missedAnswers = 0; missedAnswers < MaxMissedAnswers || mayBeSilent();) {
    co_yield ServerTimeout / MaxMissedAnswers;
    // Read before the ping: with a single processor, the answer of a server on the same machine can arrive
    // before Ping returns.
    const DateTime last = _client.Link.LastArrival();
    missedAnswers = last == heard ? missedAnswers + 1 : 0;
    heard = last;
    if (missedAnswers > 0) _client.Api.Ping(LaterPing);
  }
  _client.StateMachine.SetDisconnectState(DisconnectCodes::DISCONNECTED_BY_PING);
}

}  // namespace kelpo
