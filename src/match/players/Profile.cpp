#include "match/players/Profile.h"

#include <algorithm>

#include "definitions/BackPackDef.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/PerkDef.h"
#include "definitions/PlayerDef.h"
#include "definitions/SkinDef.h"
#include "definitions/WeaponDef.h"
#include "foundation/LogManager.h"
#include "match/perks/PerkBase.h"
#include "match/players/PlayerScores.h"
#include "match/players/ProfileData.h"
#include "match/weapons/Bullet.h"
#include "match/weapons/BulletWeapon.h"
#include "match/weapons/FlameThrowerWeapon.h"
#include "match/weapons/HammerWeapon.h"
#include "match/weapons/LaserWeapon.h"
#include "match/weapons/PDWeapon.h"
#include "match/weapons/PierceWeapon.h"
#include "match/weapons/SectorDamageWeapon.h"

namespace kelpo {
namespace {

void SetUp(ShotEffectAspect& effects, const WeaponDef& def) {
  effects.IncreasedDamage->ShotNumber = def.IncreasedDamageEveryNthShot;
  effects.IncreasedDamage->DamageMultiplier = def.IncreasedDamageMultiplier;
  effects.SaveAmmo->ShotNumber = def.SaveAmmoEveryNthShot;
}

}  // namespace

const struct SkinDef& Profile::SkinDef() const { return BaseDataFacade::Instance().SkinDefs[Info->Body]; }

bool Profile::IsCurrent() const { return NetId == Node->Domain->CurrentNetPlayer->Id; }

int Profile::Aggression() const {
  const auto pointsOf = [](const Profile& it) { return std::max(it.Results->Score(), 0); };  // not penalties
  int all = 0;
  for (const Profile* profile : *Profiles) all += pointsOf(*profile);
  return all == 0 ? 0 : Mathf::RoundToInt(float(pointsOf(*this)) / float(all) * 100);
}

void Profile::InitForBot() {
  IsEmbeddedBot = true;
  for (BaseWeapon* weapon : *Weapons) weapon->InitClip();
}

void Profile::CooldownPerks() {
  for (PerkBase* perk : *Perks) perk->Reload();
}

void Profile::Reset() {
  Results->Reset();
  State = ProfileState::NotInGame;
}

void Profile::CreateInventory(bool isClient) {
  const BaseDataFacade& defs = BaseDataFacade::Instance();
  const auto attributes = std::make_shared<class AttributeSet>(defs.PlayerDef->AttributeBaseValues);
  for (const int id : Info->Inventory->Keys()) {
    const int level = (*Info->Inventory)[id];
    const BaseInventoryItemDef& item = defs.InventoryItems[id];
    if (const auto* backPack = dynamic_cast<const struct BackPackDef*>(&item)) {
      BackPackDef = backPack;
      attributes->ApplyAttributeModifiers(*backPack, level);
    } else if (const auto* weapon = dynamic_cast<const WeaponDef*>(&item)) {
      (weapon->IsUltimate ? UltimateWeaponDef : StandardWeaponDef) = weapon;
      if (!isClient) CreateWeapon(*weapon, level);
    } else if (const auto* perk = dynamic_cast<const PerkDef*>(&item)) {
      if (!isClient) CreatePerk(*perk, level);
    }
  }
  AttributeSet = attributes;
}

void Profile::CreateWeapon(const WeaponDef& def, int level) {
  switch (def.Projectile) {
    case ProjectileType::DamageInSector:
      return CreateWeapon<SectorDamageWeapon>(def, level);
    case ProjectileType::Hammer:
      return CreateWeapon<HammerWeapon>(def, level);
    case ProjectileType::Boomerang:
      return CreateWeapon<BulletWeapon<BoomerangBullet>>(def, level);
    case ProjectileType::SelfGuided:
      return CreateWeapon<BulletWeapon<SelfGuidedBullet>>(def, level);
    case ProjectileType::Laser:
      return CreateWeapon<LaserWeapon>(def, level);
    case ProjectileType::FoamBlasterBullet:
      return CreateWeapon<BulletWeapon<FoamBlasterBullet>>(def, level);
    case ProjectileType::Pierce:
      return CreateWeapon<PierceWeapon>(def, level);
    case ProjectileType::Flamethrower:
      return CreateWeapon<FlameThrowerWeapon>(def, level);
    default:
      return CreateWeapon<PDWeapon>(def, level);
  }
}

template <typename T>
void Profile::CreateWeapon(const WeaponDef& def, int level) {
  Weapons->Add(&Create<T>([&](T& weapon) {
    weapon.WeaponDefId = def.Id;
    weapon.WeaponLevel = level;
    weapon.Profile = this;
    if constexpr (std::is_base_of_v<Weapon, T>) SetUp(*weapon.ShotEffectAspect, def);
  }));
}

void Profile::CreatePerk(const PerkDef& def, int level) {
  const auto classes = PerkBase::Classes();
  const auto found = classes.find(def.Name);
  if (found == classes.end()) return Error(LogOf<Profile>(), "There is no perk called " + def.Name);
  Entity& perk = Node->Container->Create(Metatype::Get(*found->second), [&](Entity& it) {
    static_cast<PerkBase&>(it).PerkDefId = def.Id;
    static_cast<PerkBase&>(it).PerkLevel = level;
  });
  Perks->Add(&static_cast<PerkBase&>(perk));
}

}  // namespace kelpo
