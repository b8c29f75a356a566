#pragma once

#include "foundation/IClock.h"
#include "protocol/MatchMessages.h"
#include "sessions/GameSessionBase.h"

namespace kelpo {

// The server's side of a match. It runs the match, applies the players' input and sends them all changes.
class ServerGameSessionBase : public GameSessionBase {
 public:
  // The updates of IScattered get only a part of each tick's time, which the clock measures. With a clock
  // that stands still, a match is reproducible.
  ServerGameSessionBase(AntiCore& core, const IClock& clock)
      : GameSessionBase(core, Side::Server), _clock(clock) {}

  // One tick of the match.
  void ProcessCoreLogic();

  // Applies a client's input. The client may change only entities that it controls, and only moderators may
  // change the values for the developers' tools. Returns the number of refused events: 0 for an unmodified
  // client.
  int ApplyEventsFromClient(const List<Bytes>& events, int clientNetId, bool isModerator = false);
  // Returns the changes that the client hasn't received yet.
  List<Bytes> GetEventsForNetPlayer(NetPlayer& client);
  // Returns the full state, for a client that joins. GetEventsForNetPlayer then returns only later changes.
  StateMsg GetState(NetPlayer& client);

 private:
  void UpdateSteppable();
  void UpdatePredictionDependent(int playerId);
  void UpdateScattered();

  const IClock& _clock;
  std::size_t _scatteredIndex = 0;  // the entity that was updated last
};

}  // namespace kelpo
