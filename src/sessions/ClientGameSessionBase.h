#pragma once

#include "protocol/MatchMessages.h"
#include "sessions/GameSessionBase.h"

namespace kelpo {

// The side of one player: it follows the server, moves ahead with what the player steers, and tells the
// server of that.
class ClientGameSessionBase : public GameSessionBase {
 public:
  explicit ClientGameSessionBase(AntiCore& core) : GameSessionBase(core, Side::Client) {}

  // What changed on the server. Of what the player steers himself he knows better.
  void ApplyEventsFromServer(const List<Bytes>& events);
  // Everything that there is on the server, of one participant: what isn't in it goes, what isn't here comes.
  void ReadState(const StateMsg& message, const NetPlayer& netPlayer);

  void UpdatePredictionDependent();
  // What the player did since the last time.
  List<Bytes> GetEventsSinceLastUpdate();
  void ClientPostUpdate();

 private:
  void ReadEntities(const Bytes& entities);
  void RemoveMissing(const List<EntityDescription>& present, const NetPlayer& netPlayer);

  int _lastSentEventIdx = 0;
};

}  // namespace kelpo
