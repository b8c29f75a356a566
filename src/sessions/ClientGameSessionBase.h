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

  // One tick of the player's side. Returns what he did since the last one, for the server.
  List<Bytes> ProcessClientLogic();

 private:
  void UpdatePredictionDependent();
  List<Bytes> GetEventsSinceLastUpdate();
  void ClientPostUpdate();
  void ReadEntities(const Bytes& entities);
  void RemoveMissing(const List<EntityDescription>& present, const NetPlayer& netPlayer);

  int _lastSentEventIdx = 0;
};

}  // namespace kelpo
