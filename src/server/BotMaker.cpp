#include "server/BotMaker.h"

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/BaseInventoryItemDef.h"
#include "definitions/ItemUpgradeDef.h"
#include "definitions/RankDef.h"
#include "definitions/UserNameParts.h"

namespace kelpo {
namespace {

// The ids of all items of this type that players can choose, or of those that are hidden from them.
std::vector<int> ItemsOf(InventoryItemType type, bool areHidden = false) {
  std::vector<int> ids;
  for (const BaseInventoryItemDef& item : BaseDataFacade::Instance().InventoryItems) {
    if (item.ItemType() == type && item.IsHiddenInArsenal == areHidden) ids.push_back(item.Id);
  }
  return ids;
}

}  // namespace

UserProfileEntry BotMaker::Make(std::span<const UserProfileEntry> opponents) {
  UserProfileEntry bot;
  bot.Id = --_lastId;
  bot.Name = MakeName(opponents);
  InventorySlotEntry& slots = bot.InventorySlot.emplace();
  std::vector<int> looks;  // skins of the others, so that all look different
  for (const UserProfileEntry& other : opponents) looks.push_back(other.InventorySlot->Skin);
  slots.Skin = RandomItem(InventoryItemType::Skin, looks);
  slots.Backpack = RandomItem(InventoryItemType::BackPack);
  slots.WeaponStandard = RandomItem(InventoryItemType::StandardWeapon);
  slots.WeaponUltimate = RandomItem(InventoryItemType::UltimateWeapon);
  slots.Perks = List<int>(_rnd.GetAny(ItemsOf(InventoryItemType::Perk), 2));  // fewer if there are fewer

  // The bot is as strong as one of its opponents: each of its items has the level of that opponent's item.
  // Skins have no levels.
  const UserProfileEntry& equal = _rnd.GetAny(opponents);
  const InventorySlotEntry& worn = *equal.InventorySlot;
  const auto match = [&](int item, int theirs) {
    const auto top = BaseDataFacade::Instance().InventoryItems[item].UpgradeDef().Levels.size() - 1;
    const std::size_t level = equal.Inventories.ValueOr(theirs, {}).Level;
    bot.Inventories[item].Level = static_cast<std::uint8_t>(std::min(level, top));
  };
  match(slots.Backpack, worn.Backpack);
  match(slots.WeaponStandard, worn.WeaponStandard);
  match(slots.WeaponUltimate, worn.WeaponUltimate);
  for (std::size_t i = 0; i < slots.Perks.size(); ++i)
    match(slots.Perks[i], i < worn.Perks.size() ? worn.Perks[i] : 0);

  const auto levels = int(BaseDataFacade::Instance().PlayerLevels.size());
  bot.Level = std::clamp(equal.Level + _rnd.InsideInterval(-2, 3), 1, std::max(levels - 1, 1));
  // Equal ratings would look artificial.
  const int rating = equal.Resources.ValueOr(ResourceType::Rating, 0) + _rnd.InsideInterval(-6, 6);
  bot.Resources[ResourceType::Rating] = std::max(rating, 0);
  return bot;
}

BotParameters BotMaker::SkillAt(int level) {
  const int top = int(BaseDataFacade::Instance().PlayerLevels.size()) - 1;
  // Players never reach the last level. If that leaves only the first one, it says nothing about them.
  const float skill = top > 2 ? Mathf::InverseLerp(1, float(top), float(level)) : 0.5f;
  // The first levels differ most. So a newcomer meets somebody to beat and somebody to chase in each match.
  const float inexperience = 1 / (1 + 30 * skill);
  BotParameters parameters;
  parameters.WeaponScatterChance = Mathf::Lerp(0.45f, 0.04f, skill) + 0.4f * inexperience;
  // The pause between two bursts.
  parameters.WeaponShotFrequency = Mathf::Lerp(2.4f, 0.04f, skill) + 2 * inexperience;
  parameters.ShootingTimeMax = Mathf::Lerp(1.7f, 4, skill) - inexperience;
  parameters.SearchKelposRange = Mathf::Lerp(5, 8, skill);
  parameters.EnemyRunRange = 2.2f;  // bots that keep further away deliver no kelpos
  parameters.PerkUseRange = Mathf::Lerp(2.5f, 4, skill);
  parameters.PerkProbability = Mathf::Lerp(0.4f, 0.9f, skill);
  return parameters;
}

String BotMaker::MakeName(std::span<const UserProfileEntry> opponents) {
  const UserNameParts& parts = *BaseDataFacade::Instance().UserNameParts;
  const std::string first = _rnd.GetAny(parts.FirstNames);
  String name = first + " " + _rnd.GetAny(parts.LastNames);
  const bool isTaken = std::ranges::find(opponents, name, &UserProfileEntry::Name) != opponents.end();
  return isTaken ? name + " II" : name;
}

int BotMaker::RandomItem(InventoryItemType type, const std::vector<int>& taken) {
  std::vector<int> all = ItemsOf(type);
  if (all.empty()) all = ItemsOf(type, /* areHidden = */ true);
  std::vector<int> free = all;
  std::erase_if(free, [&](int item) { return std::ranges::find(taken, item) != taken.end(); });
  return _rnd.GetAny(free.empty() ? all : free);
}

}  // namespace kelpo
