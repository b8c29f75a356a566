#pragma once

#include <string>

#include "protocol/ConnectionMessages.h"
#include "protocol/Form.h"

namespace kelpo {

// Describes the player's login as a text. Token is a placeholder, never the real token.
struct GameSession {
  kelpo::AuthType AuthType = kelpo::AuthType::Device;
  String Token = "NOT IMPLEMENTED";

  std::string ToText() const {
    return "Type: " + NameOf(AuthType) + " DId: " + (Token.IsAbsent() ? "NONE" : Token) + "]";
  }
};

}  // namespace kelpo
