#pragma once

#include "protocol/Record.h"

namespace kelpo {

// Proposed user names are made of a first name, a blank and a last name.
struct UserNameParts {
  List<String> FirstNames;
  List<String> LastNames;

  RECORD(UserNameParts, "Game.Common.StaticData.Models", FirstNames, LastNames)
};

}  // namespace kelpo
