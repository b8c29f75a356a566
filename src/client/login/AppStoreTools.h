#pragma once

#include <string>

#include "engine/device/Machine.h"

namespace kelpo {

// Opens the game's page in the device's store. False when the device has none.
inline bool GoToStore(IMachine& machine, const std::string& applicationId) {
  return machine.OpenAddress("market://details?id=" + EscapeForAddress(applicationId));
}

}  // namespace kelpo
