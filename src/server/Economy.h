#pragma once

#include "definitions/ChestItemGenerator.h"
#include "foundation/DateTime.h"
#include "protocol/MatchMessages.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

// What players own, gain and spend, by the definitions that hold. Each function changes the profile that it
// is given, or leaves it as it was and says why not. Nothing comes from nowhere, and no amount falls below 0.
class Economy {
 public:
  explicit Economy(Rnd rnd = Rnd()) : _chests(rnd) {}

  static UserProfileEntry NewProfile(std::int64_t id, const std::string& name, DateTime now);

  // Puts on what he owns and what fits; every other slot keeps what is in it. There are always different
  // perks: one that he wears already changes places.
  static void Wear(UserProfileEntry& profile, const InventorySlotEntry& wanted);

  // Who has something on that the game no longer has gets what newcomers wear. True when there was any.
  static bool ReplaceWhatIsGone(UserProfileEntry& profile);

  static UpdateInventoryStatus Upgrade(UserProfileEntry& profile, int item);
  static BuyTypeCode Buy(UserProfileEntry& profile, int shopItem);

  // What was in the chest; nothing when he has none of this kind.
  List<ItemOutOfChest> OpenChest(UserProfileEntry& profile, int chest);

  // Only the first time brings kelpos, and no more than the level's collectors hold.
  static void FinishTutorial(UserProfileEntry& profile, int tutorialLevel, int kelpos);

  // What a match brings: the kelpos that he delivered, experience, rating, and points for the chest track.
  static void Reward(UserProfileEntry& profile, const MatchResultDto& result);

  // Takes back what lasts only for a time. True when something ended.
  static bool Expire(UserProfileEntry& profile, DateTime now);

  // For the developers' tools.
  static void GiveAllItems(UserProfileEntry& profile);
  static void GiveBestChest(UserProfileEntry& profile);

 private:
  ChestItemGenerator _chests;
};

}  // namespace kelpo
