#pragma once

#include <functional>
#include <string>

#include "engine/machine/Machine.h"
#include "engine/machine/OutsideServices.h"
#include "engine/machine/TcpClient.h"
#include "foundation/IClock.h"
#include "foundation/ICoroutineManager.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {

// What the client is given from outside.
struct ClientServices {
  const IClock& Clock;
  ICoroutineManager& Routines;
  GameEventBus& Events;
  const IMachine& Machine;
  ISignInClient& SignIn;
  kelpo::MakeTcpClient MakeTcpClient;

  // Tells the analytics what is true of the player from now on, as how many kelpos he has.
  std::function<void(const std::string& name, int value)> SetSharedProperty = [](const auto&, int) {};
};

}  // namespace kelpo
