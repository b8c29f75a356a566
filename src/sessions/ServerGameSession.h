#pragma once

#include "sessions/ServerGameSessionBase.h"

namespace kelpo {

// Runs a match. Whoever makes it carries the bytes to and from the clients.
class ServerGameSession final : public ServerGameSessionBase {
 public:
  using ServerGameSessionBase::ServerGameSessionBase;

 private:
  void OnUpdate() override { ProcessCoreLogic(); }
};

}  // namespace kelpo
