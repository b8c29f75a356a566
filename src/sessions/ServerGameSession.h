#pragma once

#include "sessions/ServerGameSessionBase.h"

namespace kelpo {

// Runs a match on the server. The owner of the session exchanges the bytes with the clients.
class ServerGameSession final : public ServerGameSessionBase {
 public:
  using ServerGameSessionBase::ServerGameSessionBase;

 private:
  void OnUpdate() override { ProcessCoreLogic(); }
};

}  // namespace kelpo
