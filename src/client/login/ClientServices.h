#pragma once

#include <functional>
#include <string>

#include "engine/device/ExternalServices.h"
#include "engine/device/Machine.h"
#include "foundation/IClock.h"
#include "foundation/ICoroutineManager.h"
#include "machine/TcpClient.h"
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
