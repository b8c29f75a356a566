#pragma once

#include "protocol/MatchMessages.h"
#include "sessions/GameSessionBase.h"

namespace kelpo {

// A player's side of a match. It applies the server's changes, predicts what the player controls, and sends
// the player's input to the server.
class ClientGameSessionBase : public GameSessionBase {
 public:
  explicit ClientGameSessionBase(AntiCore& core) : GameSessionBase(core, Side::Client) {}

  // Applies the server's changes, except those to the player's own input and to predicted values.
  void ApplyEventsFromServer(const List<Bytes>& events);
  // Applies a full state of the entities that belong to `netPlayer`. Entities that aren't in it are
  // destroyed, missing ones are created.
  void ReadState(const StateMsg& message, const NetPlayer& netPlayer);

  // Runs one tick. Returns the player's input since the last one, for the server.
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
