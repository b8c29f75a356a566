#pragma once

#include <span>
#include <vector>

#include "definitions/BaseInventoryItemDef.h"
#include "definitions/ConfigurationOfBots.h"
#include "foundation/Rnd.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

// Invents bots: a name, equipment, and levels like those of their opponents.
class BotMaker {
 public:
  explicit BotMaker(Rnd rnd = Rnd()) : _rnd(rnd) {}

  // Makes a bot for a match with these opponents; there must be at least one. Its id is negative, and no
  // other bot's.
  UserProfileEntry Make(std::span<const UserProfileEntry> opponents);
  // How well a bot of this level plays. One of the highest level hardly misses.
  static BotParameters SkillAt(int level);

 private:
  String MakeName(std::span<const UserProfileEntry> opponents);
  // A random item of this type, but none that is taken if there are others.
  int RandomItem(InventoryItemType type, const std::vector<int>& taken = {});

  Rnd _rnd;
  int _lastId = 0;
};

}  // namespace kelpo
