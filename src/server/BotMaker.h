#pragma once

#include <span>
#include <vector>

#include "definitions/BaseInventoryItemDef.h"
#include "definitions/ConfigurationOfBots.h"
#include "foundation/Rnd.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

// Makes opponents up: a name, something to wear, and levels like those of the players that they meet.
class BotMaker {
 public:
  explicit BotMaker(Rnd rnd = Rnd()) : _rnd(rnd) {}

  // Its id is below 0, and no other bot's.
  UserProfileEntry Make(std::span<const UserProfileEntry> opponents);
  // How somebody of this level plays: the highest hardly misses.
  static BotParameters SkillAt(int level);

 private:
  String MakeName(std::span<const UserProfileEntry> opponents);
  // None of those that are taken, if there are others.
  int AnyItem(InventoryItemType type, const std::vector<int>& taken = {});

  Rnd _rnd;
  int _lastId = 0;
};

}  // namespace kelpo
