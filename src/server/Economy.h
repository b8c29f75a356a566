#pragma once

#include "definitions/ChestItemGenerator.h"
#include "foundation/DateTime.h"
#include "protocol/MatchMessages.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

// The rules for what players own, earn and spend, based on the current definitions. Each function changes the
// given profile, or leaves it unchanged and returns the reason. No amount falls below 0.
class Economy {
 public:
  explicit Economy(Rnd rnd = Rnd()) : _chests(rnd) {}

  static UserProfileEntry NewProfile(std::int64_t id, const std::string& name, DateTime now);

  // Equips the wanted items that the player owns and that fit their slot; all other slots stay as they are.
  // The perks are always different: a perk that is already worn changes places.
  static void Equip(UserProfileEntry& profile, const InventorySlotEntry& wanted);

  // Replaces worn items that the game no longer has by those of a new player. Returns true if there were any.
  static bool ReplaceRemovedItems(UserProfileEntry& profile);

  // If the player owns a single skin, and newcomers get more: gives the player these, too, and puts on the
  // one that a newcomer with the same id wears. Returns true if so. Accounts were made with one skin until
  // newcomers got four.
  static bool GiveNewInitialSkins(UserProfileEntry& profile);

  static UpdateInventoryStatus Upgrade(UserProfileEntry& profile, int item);
  static BuyTypeCode Buy(UserProfileEntry& profile, int shopItem);

  // Opens a chest and returns its contents. Returns nothing if the player has no chest of this kind.
  List<ItemOutOfChest> OpenChest(UserProfileEntry& profile, int chest);

  // Gives the player the kelpos of the tutorial, but no more than the level's collectors hold.
  static void RewardTutorial(UserProfileEntry& profile, int tutorialLevel, int kelpos);

  // Adds what a match brings: the delivered kelpos, experience, rating, and points for the chest track.
  static void Reward(UserProfileEntry& profile, const MatchResultDto& result);

  // Sets expired resources to 0, and when they expire next. Returns true if anything has changed.
  static bool Expire(UserProfileEntry& profile, DateTime now);

  // For the developers' tools.
  static void GiveAllItems(UserProfileEntry& profile);
  static void GiveBestChest(UserProfileEntry& profile);

 private:
  ChestItemGenerator _chests;
};

}  // namespace kelpo
