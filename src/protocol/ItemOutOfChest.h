#pragma once

#include "protocol/Record.h"

namespace kelpo {

// One reward from a chest: a stuff and its amount.
struct ItemOutOfChest {
  int GroupId = 0;
  int StuffId = 0;
  int Amount = 0;

  RECORD(ItemOutOfChest, "Game.Common.DropMechanics", GroupId, StuffId, Amount)
};

}  // namespace kelpo
