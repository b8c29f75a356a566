#pragma once

#include <deque>
#include <functional>
#include <variant>

#include "client/link/GameServerAPI.h"
#include "client/rooms/EvenBufferBoundsBalancer.h"
#include "sessions/ClientGameSessionBase.h"

namespace kelpo {

// The client's side of a match on the game server. A jitter buffer holds the server's messages until their
// tick; the player's actions are sent after each tick.
class ClientGameSession final : public ClientGameSessionBase {
 public:
  ClientGameSession(AntiCore& core, GameServerAPI& api, const IClock& clock);
  ~ClientGameSession() override { Dispose(); }

  // Called when a full state from the server has been applied to the world.
  std::function<void()> OnStateApplied;
  // Called when one can't be read, which leaves the world without the server's entities.
  std::function<void()> OnStateUnreadable;

  void Dispose();

 private:
  using ServerMessage = std::variant<StateMsg, EventsMsg>;

  void OnState(const StateMsg& state) { _evenlyElapsedBuffer.emplace_back(state); }
  void OnEvents(const EventsMsg& events) { _evenlyElapsedBuffer.emplace_back(events); }
  void OnUpdate() override;
  void ProcessEvenBuffer();
  void Process(const StateMsg& state);
  void Process(const EventsMsg& events) { ApplyEventsFromServer(events.Events); }

  GameServerAPI& _api;
  std::deque<ServerMessage> _evenlyElapsedBuffer;  // the jitter buffer
  EvenBufferBoundsBalancer _evenBufferBoundsBalancer;
};

}  // namespace kelpo
