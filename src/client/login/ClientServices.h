#pragma once

#include <functional>
#include <string>

#include "engine/machine/ExternalServices.h"
#include "engine/machine/Machine.h"
#include "engine/machine/TcpClient.h"
#include "foundation/IClock.h"
#include "foundation/ICoroutineManager.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {

// The client's ways to reach the clock, the device, the network and the rest of the game.
struct ClientServices {
  const IClock& Clock;
  ICoroutineManager& Routines;
  GameEventBus& Events;
  const IMachine& Machine;
  ISignInClient& SignIn;
  kelpo::MakeTcpClient MakeTcpClient;

  // Sets a property of the player that analytics add to all later events, such as the number of kelpos.
  std::function<void(const std::string& name, int value)> SetSharedProperty = [](const auto&, int) {};
};

}  // namespace kelpo
