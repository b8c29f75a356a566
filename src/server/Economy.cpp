#include "server/Economy.h"

#include <algorithm>
#include <limits>

#include "definitions/BaseDataFacade.h"
#include "definitions/BaseInventoryItemDef.h"
#include "definitions/ChestDef.h"
#include "definitions/InitialInventoryDef.h"
#include "definitions/ItemUpgradeDef.h"
#include "definitions/LevelDef.h"
#include "definitions/RankDef.h"
#include "definitions/ResourceDef.h"
#include "definitions/ShopItemDef.h"
#include "definitions/StuffDef.h"

namespace kelpo {
namespace {

constexpr int Card = 1;  // the SlotId of stuff that is a card of an item

const BaseDataFacade& Defs() { return BaseDataFacade::Instance(); }

void Add(int& amount, int more) {
  amount = int(std::clamp<std::int64_t>(std::int64_t(amount) + more, 0, std::numeric_limits<int>::max()));
}

// Each milestone that the points pass gives its chest. A full track starts over with what is left.
void Advance(UserProfileEntry& profile, int points) {
  int& reached = profile.Resources[ResourceType::BattlePointsBP];
  int before = reached;
  Add(reached, points);
  for (;;) {
    int end = 0;
    for (const ChestBattlePointDef& milestone : Defs().ChestBattlePointDefs) {
      end = std::max(end, milestone.BattlePoint);
      if (before < milestone.BattlePoint && milestone.BattlePoint <= reached)
        Add(profile.Chests[milestone.ChestId], 1);
    }
    if (end == 0 || reached < end) return;
    reached -= end;
    before = 0;
  }
}

// Adds the amount also to the resources that are bound to this one, and to those bound to them. Each gets it
// only once, as two resources may be bound to each other.
void AddResource(UserProfileEntry& profile, ResourceType type, int amount) {
  std::vector<ResourceType> all{type};
  for (std::size_t i = 0; i < all.size(); ++i) {
    const ResourceType each = all[i];
    each == ResourceType::BattlePointsBP ? Advance(profile, amount) : Add(profile.Resources[each], amount);
    if (!Defs().ResourceExpire.has_value()) return;
    for (const auto& [bound, sources] : Defs().ResourceExpire->BindResources) {
      if (std::ranges::count(sources, each) > 0 && std::ranges::count(all, bound) == 0) all.push_back(bound);
    }
  }
}

// With the first card of an item, the player gets the item itself.
void AddItem(UserProfileEntry& profile, int item, int cards) {
  if (profile.Inventories.Find(item) == nullptr) {
    profile.Inventories[item] = {};
    --cards;
  }
  Add(profile.Inventories[item].Cards, cards);
}

// Whether the player has a use for one more of it.
bool IsUseful(const UserProfileEntry& profile, const StuffDef& stuff) {
  if (!stuff.Is(StuffTypeCode::Inventory)) return true;
  const UserInventoryItemDto* owned = profile.Inventories.Find(stuff.EntityId);
  if (owned == nullptr) return true;
  std::int64_t needed = 0;
  const auto& levels = Defs().InventoryItems[stuff.EntityId].UpgradeDef().Levels;
  for (std::size_t level = owned->Level + 1u; level < levels.size(); ++level)
    needed += levels[level].CardsAmount;
  return stuff.SlotId == Card && owned->Cards < needed;
}

// The chest without the items that the player can't use any more, except where a group would have no others.
ChestDef WithoutUselessItems(ChestDef chest, const UserProfileEntry& profile) {
  const auto isUseful = [&](const ChestItem& item) {
    return IsUseful(profile, Defs().StuffDefs[item.StuffId]);
  };
  const auto all = chest.Items;
  std::erase_if(chest.Items, [&](const ChestItem& item) {
    return !isUseful(item) && std::ranges::any_of(all, [&](const ChestItem& other) {
      return other.Group == item.Group && isUseful(other);
    });
  });
  return chest;
}

std::vector<int> InitialSkins() {
  std::vector<int> skins;
  for (const int item : Defs().InitialInventoryDef->InventoryItemIds) {
    if (Defs().SkinDefs.Contains(item)) skins.push_back(item);
  }
  return skins;
}

// Players who register one after another get different skins: they can't change them yet, and friends must be
// able to tell each other apart.
InventorySlotEntry InitialEquipment(std::int64_t player) {
  const InitialSlots& slots = *Defs().InitialInventoryDef->InitialSlots;
  const std::vector<int> skins = InitialSkins();
  const int skin = skins.empty() ? slots.Skin : skins[std::size_t(player - 1) % skins.size()];
  return {skin, slots.Backpack, slots.WeaponStandard, slots.WeaponUltimate, slots.Perks};
}

bool Owns(const UserProfileEntry& profile, int item, InventoryItemType type) {
  const BaseInventoryItemDef* def = Defs().InventoryItems.Find(item);
  return def != nullptr && def->ItemType() == type && profile.Inventories.Find(item) != nullptr;
}

}  // namespace

UserProfileEntry Economy::NewProfile(std::int64_t id, const std::string& name, DateTime now) {
  UserProfileEntry profile;
  profile.Id = id;
  profile.Name = name;
  const InitialInventoryDef& initial = *Defs().InitialInventoryDef;
  for (const int item : initial.InventoryItemIds) AddItem(profile, item, 1);
  profile.InventorySlot = InitialEquipment(id);
  Expire(profile, now);
  return profile;
}

void Economy::Equip(UserProfileEntry& profile, const InventorySlotEntry& wanted) {
  InventorySlotEntry& slots = *profile.InventorySlot;
  const auto put = [&](int& slot, int item, InventoryItemType type) {
    if (Owns(profile, item, type)) slot = item;
  };
  put(slots.Skin, wanted.Skin, InventoryItemType::Skin);
  put(slots.Backpack, wanted.Backpack, InventoryItemType::BackPack);
  put(slots.WeaponStandard, wanted.WeaponStandard, InventoryItemType::StandardWeapon);
  put(slots.WeaponUltimate, wanted.WeaponUltimate, InventoryItemType::UltimateWeapon);

  const auto before = slots.Perks;
  for (std::size_t i = 0; i < std::min(before.size(), wanted.Perks.size()); ++i) {
    const int perk = wanted.Perks[i];
    if (perk == before[i] || !Owns(profile, perk, InventoryItemType::Perk)) continue;
    const auto worn = std::ranges::find(slots.Perks, perk);
    if (worn != slots.Perks.end()) *worn = slots.Perks[i];
    slots.Perks[i] = perk;
  }
}

bool Economy::ReplaceRemovedItems(UserProfileEntry& profile) {
  const InventorySlotEntry worn = profile.InventorySlot.value_or(InventorySlotEntry());
  profile.InventorySlot = InitialEquipment(profile.Id);
  Equip(profile, worn);
  return !(*profile.InventorySlot == worn);
}

bool Economy::GiveNewInitialSkins(UserProfileEntry& profile) {
  const auto owns = [&](int skin) { return profile.Inventories.Find(skin) != nullptr; };
  const auto isSkin = [](const auto& item) { return Defs().SkinDefs.Contains(item.first); };
  const std::vector<int> skins = InitialSkins();
  const bool hasChoice = std::ranges::count_if(profile.Inventories, isSkin) > 1;
  if (hasChoice || std::ranges::all_of(skins, owns)) return false;
  for (const int skin : skins) {
    if (!owns(skin)) AddItem(profile, skin, 1);
  }
  profile.InventorySlot->Skin = InitialEquipment(profile.Id).Skin;
  return true;
}

UpdateInventoryStatus Economy::Upgrade(UserProfileEntry& profile, int item) {
  const BaseInventoryItemDef* def = Defs().InventoryItems.Find(item);
  if (def == nullptr || profile.Inventories.Find(item) == nullptr) return UpdateInventoryStatus::UnknownError;
  UserInventoryItemDto& owned = profile.Inventories[item];
  const auto& levels = def->UpgradeDef().Levels;
  if (owned.Level + 1u >= levels.size()) return UpdateInventoryStatus::UnknownError;

  const ItemLevelRequirements& price = levels[owned.Level + 1u];
  int& kelpos = profile.Resources[ResourceType::Kelpos];
  if (owned.Cards < price.CardsAmount) return UpdateInventoryStatus::NoCard;
  if (kelpos < price.KelposAmount) return UpdateInventoryStatus::NoResource;
  owned.Cards -= price.CardsAmount;
  kelpos -= price.KelposAmount;
  ++owned.Level;
  return UpdateInventoryStatus::Success;
}

BuyTypeCode Economy::Buy(UserProfileEntry& profile, int shopItem) {
  const ShopItemDef* offer = Defs().ShopItems.Find(shopItem);
  if (offer == nullptr || !Defs().InventoryItems.Contains(offer->StuffItemId) ||
      offer->StuffItemType == StuffItemType::Resource) {  // the offer doesn't say how much of it
    return BuyTypeCode::Error;
  }
  if (profile.Inventories.Find(offer->StuffItemId) != nullptr) return BuyTypeCode::Duplicate;
  int& money = profile.Resources[offer->Currency];
  if (money < offer->Amount) return BuyTypeCode::NoResource;
  money -= offer->Amount;
  AddItem(profile, offer->StuffItemId, 1);
  return BuyTypeCode::Success;
}

List<ItemOutOfChest> Economy::OpenChest(UserProfileEntry& profile, int chest) {
  const ChestDef* def = Defs().ChestDefs.Find(chest);
  if (def == nullptr || profile.Chests.ValueOr(chest, 0) <= 0) return {};
  --profile.Chests[chest];

  List<ItemOutOfChest> items = _chests.GenerateItemsFromChest(WithoutUselessItems(*def, profile));
  for (const ItemOutOfChest& item : items) {
    const StuffDef& stuff = StuffDefOf(item);
    if (stuff.Is(StuffTypeCode::Resources)) {
      AddResource(profile, static_cast<ResourceType>(stuff.SlotId), item.Amount);
    } else if (stuff.Is(StuffTypeCode::Inventory)) {
      AddItem(profile, stuff.EntityId, item.Amount);
    }
  }
  return items;
}

void Economy::RewardTutorial(UserProfileEntry& profile, int tutorialLevel, int kelpos) {
  int capacity = 0;
  for (const CollectorInfo& collector : Defs().LevelDefs[tutorialLevel].Collectors)
    Add(capacity, collector.Capacity);
  AddResource(profile, ResourceType::Kelpos, std::clamp(kelpos, 0, capacity));
}

void Economy::Reward(UserProfileEntry& profile, const MatchResultDto& result) {
  AddResource(profile, ResourceType::Kelpos, result.TransferredKelpos);
  AddResource(profile, ResourceType::Rating, result.Rating);
  AddResource(profile, ResourceType::BattlePoints, result.Score);
  AddResource(profile, ResourceType::Experience, result.Experience);

  // Reaching a level uses up the experience for it. The last level is only a target and is never reached: the
  // bar in the menus stays full.
  const auto& levels = Defs().PlayerLevels;
  int& experience = profile.Resources[ResourceType::Experience];
  while (profile.Level + 2u < levels.size() && experience >= levels[profile.Level + 1u].Exp)
    experience -= levels[std::size_t(++profile.Level)].Exp;
  if (profile.Level + 1u < levels.size())
    experience = std::min<int>(experience, levels[profile.Level + 1u].Exp);
}

bool Economy::Expire(UserProfileEntry& profile, DateTime now) {
  if (!Defs().ResourceExpire.has_value()) return false;
  bool hasChanged = false;
  for (const ResourceExpireConfig& config : Defs().ResourceExpire->Expires) {
    if (config.Period <= TimeSpan::zero()) continue;
    const DateTime* known = profile.ResourceExpireTime.Find(config.ResourceExpireId);
    // The system's time was wrong when a time more than a period ahead was stored, or it is wrong now. So
    // nothing expires, and the period begins anew.
    const bool isWrong = known != nullptr && *known > now + config.Period;
    if (known != nullptr && now < *known && !isWrong) continue;
    const DateTime last = known == nullptr || isWrong ? now : *known;
    profile.ResourceExpireTime[config.ResourceExpireId] =
        last + ((now - last) / config.Period + 1) * config.Period;
    if (!isWrong) profile.Resources[config.ResourceExpireId] = 0;
    hasChanged = true;
  }
  return hasChanged;
}

void Economy::GiveAllItems(UserProfileEntry& profile) {
  for (const BaseInventoryItemDef& item : Defs().InventoryItems) {
    if (profile.Inventories.Find(item.Id) == nullptr) AddItem(profile, item.Id, 1);
  }
}

void Economy::GiveBestChest(UserProfileEntry& profile) {
  const ChestBattlePointDef* best = nullptr;
  for (const ChestBattlePointDef& milestone : Defs().ChestBattlePointDefs) best = &milestone;
  if (best != nullptr) Add(profile.Chests[best->ChestId], 1);
}

}  // namespace kelpo
