#pragma once

#include <cstdint>

#include "foundation/Coroutine.h"
#include "protocol/ConnectionMessages.h"

namespace kelpo {

class GameController;

constexpr float ServerTimeout = 20;  // seconds without a message, after which the server counts as lost

// Disconnects from a server that hangs while its connection stays open. A working server may send nothing for
// long, but it answers pings, unless it is one that does so only in matches. A long message may take its time
// on a slow network. Also notices a connection that ended while the game was loading.
class ServerWatch {
 public:
  explicit ServerWatch(GameController& client);
  ~ServerWatch() { Stop(); }

  // Call it before the player can be in a match, to learn whether the server answers pings outside of them.
  void Start();
  void Stop();

 private:
  void HandlePing(const PingDtoA2A& answer);
  Coroutine Watch();

  GameController& _client;
  const std::uint64_t _tag;
  bool _isServerAnsweringPings = false;  // outside of matches
};

}  // namespace kelpo
