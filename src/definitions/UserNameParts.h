#pragma once

#include "protocol/Record.h"

namespace kelpo {

// Proposed user names consist of a first name, a space and a last name.
struct UserNameParts {
  List<String> FirstNames;
  List<String> LastNames;

  RECORD(UserNameParts, "Game.Common.StaticData.Models", FirstNames, LastNames)
};

}  // namespace kelpo
