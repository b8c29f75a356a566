#pragma once

#include <string>

#include "protocol/Record.h"

namespace kelpo {

// Identifies a build of the game.
struct GameVersion {
  String Version;
  String Build;
  String GitHash;
  String SerializerHash;
  String Branch;

  std::string ToText() const;

  RECORD(GameVersion, "Game.Common.Protocol", Version, Build, GitHash, SerializerHash, Branch)
};

}  // namespace kelpo
