#pragma once

#include "protocol/Record.h"

namespace kelpo {

// How a request went. Success is 1 here, not 0.
ENUMERATION(StatusCode, "Game.Common.Protocol", Error = 0, Ok = 1)

}  // namespace kelpo
