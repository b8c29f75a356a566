#include "scenarios/tutorial/TutorialBotEntity.h"

#include <algorithm>
#include <cstdlib>

#include "definitions/BackPackDef.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/PerkDef.h"
#include "definitions/SkinDef.h"
#include "definitions/WeaponDef.h"
#include "entities/Container.h"
#include "foundation/Rnd.h"
#include "match/JoinMatch.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {
namespace {

// Returns `otherwise` if no definition passes the filter.
template <typename T, typename TFilter>
std::vector<int> Ids(const DefTable<T>& defs, TFilter filter, const std::vector<int>& otherwise = {}) {
  std::vector<int> ids;
  for (const T& def : defs) {
    if (filter(def)) ids.push_back(def.Id);
  }
  return ids.empty() ? otherwise : ids;
}

int WantedOrAny(int wanted, const std::vector<int>& ids, Rnd& rnd) {
  return std::ranges::find(ids, wanted) != ids.end() ? wanted : rnd.GetAny(ids);
}

UserProfileEntry MakeAccount(const TutorialBotSettings& settings) {
  const BaseDataFacade& defs = BaseDataFacade::Instance();
  const auto all = [](const auto&) { return true; };
  const auto visible = [](const BaseInventoryItemDef& def) { return !def.IsHiddenInArsenal; };
  const auto weapons = [&](bool ultimate) {
    const auto isOfKind = [=](const WeaponDef& def) { return def.IsUltimate == ultimate; };
    const auto isGun = [=](const WeaponDef& def) {
      return isOfKind(def) && !def.SkeletonDescription->IsMelee;
    };
    return Ids(defs.WeaponDefs, isGun, Ids(defs.WeaponDefs, isOfKind));
  };
  Rnd rnd;
  InventorySlotEntry slot;
  slot.Perks = List<int>(rnd.GetAny(Ids(defs.PerkDefs, visible), 2));
  slot.Skin = WantedOrAny(settings.SkinId, Ids(defs.SkinDefs, all), rnd);
  slot.WeaponStandard = WantedOrAny(settings.WeaponId, weapons(false), rnd);
  slot.WeaponUltimate = WantedOrAny(settings.UltimateWeaponId, weapons(true), rnd);
  slot.Backpack = WantedOrAny(0, Ids(defs.BackPackDefs, visible, Ids(defs.BackPackDefs, all)), rnd);

  UserProfileEntry account;
  account.Id = -std::abs(settings.Id);  // positive numbers are for humans
  account.Name = settings.Name;
  account.InventorySlot = slot;
  account.Resources[ResourceType::Rating] = rnd.InsideInterval(10, 30);
  return account;
}

}  // namespace

TutorialBotEntity& TutorialBotEntity::Spawn(Container& match, const TutorialBotSettings& settings) {
  constexpr int UltimateWeapon = 1;
  Player& player = JoinMatch(match, MakeAccount(settings));
  player.OnStartClient();  // the opponent has no client
  player.Profile->State = ProfileState::Connected;
  player.Profile->Input->CurrentWeapon = UltimateWeapon;
  // -1 prevents shots. With 0, the weapon would be empty, which players hear.
  player.GetUltimateWeapon()->Ammo = -1;
  player.SpawnAt(settings.SpawnPosition);
  return match.Create<TutorialBotEntity>([&](TutorialBotEntity& bot) {
    bot._player = &player;
    bot.Profile = player.Profile;
  });
}

int TutorialBotEntity::OwnerId() const { return _player->NetPlayerOwner(); }

void TutorialBotEntity::Kill() { _player->IsDead = true; }

// Also runs the player's updates of both server and client.
void TutorialBotEntity::Step() {
  if (_player == nullptr || _player->IsDead) return;
  Input& input = *Profile->Input;
  const Player* const target = FindPlayerToAim();
  const Vector2 aim = target == nullptr ? Vector2::Left : target->Position();
  input.IsManualAiming = true;
  input.DirectionAxis = (aim - _player->Position()).Normalized();
  _player->SharedUpdate(UpdateSide::Server);
  input.SharedUpdate(UpdateSide::Client);
  _player->SharedUpdate(UpdateSide::Client);
}

const Player* TutorialBotEntity::FindPlayerToAim() const {
  const std::vector<Player*> players = GetAll<Player>();
  const auto found = std::ranges::find_if(
      players, [](const Player* player) { return player->NetPlayerOwner() >= 0 && !player->IsDead; });
  return found == players.end() ? nullptr : *found;
}

}  // namespace kelpo
