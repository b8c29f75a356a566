#pragma once

#include <string>

#include "protocol/ConnectionMessages.h"
#include "protocol/Form.h"

namespace kelpo {

// How the player is logged in, for people to read.
struct GameSession {
  kelpo::AuthType AuthType = kelpo::AuthType::Device;
  String Token = "NOT IMPLEMENTED";

  std::string ToText() const {
    return "Type: " + NameOf(AuthType) + " DId: " + (Token.IsAbsent() ? "NONE" : Token) + "]";
  }
};

}  // namespace kelpo
