#pragma once

#include "protocol/MatchMessages.h"
#include "sessions/GameSessionBase.h"

namespace kelpo {

// The side that decides: it runs the match, takes in what the players do and tells them all that happens.
class ServerGameSessionBase : public GameSessionBase {
 public:
  explicit ServerGameSessionBase(AntiCore& core) : GameSessionBase(core, Side::Server) {}

  // How much of a tick scattered updates may take. A match that must go the same way every time gives them
  // all they need.
  double ScatteredFramePart = 0.3;

  // One tick of the match.
  void ProcessCoreLogic();

  // What a client did since the last time. Only what it steers itself may be changed by it, and what is there
  // for the developers' tools only by moderators. Returns how much of it wasn't taken: nothing of what our
  // clients send.
  int ApplyEventsFromClient(const List<Bytes>& events, int clientNetId, bool isModerator = false);
  // What a client hasn't been told yet.
  List<Bytes> GetEventsForNetPlayer(NetPlayer& client);
  // Everybody who lives here, for a client who comes late. What happens from now on, he is told as events.
  StateMsg GetState(NetPlayer& client);

 private:
  void UpdateSteppable();
  void UpdatePredictionDependent(int playerId);
  void UpdateScattered();

  std::size_t _scatteredIndex = 0;  // who had his turn last
};

}  // namespace kelpo
