#include <gmock/gmock.h>

#include "definitions/BackPackDef.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/SkinDef.h"
#include "match/JoinMatch.h"
#include "match/fixtures/TestMatch.h"
#include "match/perks/PerkBase.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "match/weapons/BaseWeapon.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

struct JoinMatchTest : testing::Test {
  // The profile of a participant who has only this item, at this level.
  Profile& ProfileWith(const BaseInventoryItemDef& item, int level) {
    UserProfileEntry account = NewAccount(++LastId);
    account.InventorySlot = InventorySlotEntry{.Perks = {item.Id}};  // any slot will do
    account.Inventories[item.Id].Level = std::uint8_t(level);
    return *Match.Join(account).Profile;
  }

  TestMatch Match;
  const BaseDataFacade& Defs = BaseDataFacade::Instance();
  int LastId = 0;
};

TEST_F(JoinMatchTest, CreatesAParticipantFromAnAccount) {
  UserProfileEntry account = NewAccount(7);
  account.Resources[ResourceType::Rating] = 12;
  Player& player = JoinMatch(Match.Container, account);
  const Profile& profile = *player.Profile;

  EXPECT_TRUE(player.IsDead);
  EXPECT_EQ(profile.NetId, NetId{7});
  EXPECT_EQ(profile.State, ProfileState::NotInGame);
  EXPECT_EQ(profile.Input->ControllerId(), NetId{7});
  EXPECT_EQ(profile.Results->Profile, &profile);
  EXPECT_EQ(profile.Info->Resources.at(ResourceType::Rating), 12);
  EXPECT_EQ(profile.SkinDef().Id, account.InventorySlot->Skin);

  std::vector<int> weapons;
  for (const BaseWeapon* weapon : *profile.Weapons) weapons.push_back(weapon->WeaponDefId);
  EXPECT_THAT(weapons,
              ElementsAre(account.InventorySlot->WeaponStandard, account.InventorySlot->WeaponUltimate));
  EXPECT_EQ(profile.Perks->Count(), 2);

  account.Id = 5'000'000'001;
  EXPECT_EQ(JoinMatch(Match.Container, account).Profile->NetId->Id, 705'032'705);
}

TEST_F(JoinMatchTest, WeaponsHaveTheirClassAndImproveWithTheirLevel) {
  const std::map<ProjectileType, std::string> kinds{
      {ProjectileType::Bullet, "PDWeapon"},
      {ProjectileType::DamageInSector, "SectorDamageWeapon"},
      {ProjectileType::Hammer, "HammerWeapon"},
      {ProjectileType::Boomerang, "BulletWeapon<BoomerangBullet>"},
      {ProjectileType::SelfGuided, "BulletWeapon<SelfGuidedBullet>"},
      {ProjectileType::Laser, "LaserWeapon"},
      {ProjectileType::FoamBlasterBullet, "BulletWeapon<FoamBlasterBullet>"},
      {ProjectileType::Pierce, "PierceWeapon"},
      {ProjectileType::Flamethrower, "FlameThrowerWeapon"},
  };
  for (const WeaponDef& def : Defs.WeaponDefs) {
    SCOPED_TRACE(def.Name);
    const BaseWeapon& first = *(*ProfileWith(def, 0).Weapons)[0];
    const BaseWeapon& last = *(*ProfileWith(def, 9).Weapons)[0];
    EXPECT_EQ(first.Node->Metatype->ReadableName, kinds.at(def.Projectile));
    EXPECT_GT(last.Damage() + float(last.MaxAmmo()), first.Damage() + float(first.MaxAmmo()));
    EXPECT_EQ(first.CanShoot(), !def.IsUltimate);  // these start without ammunition
  }
}

TEST_F(JoinMatchTest, ABackpackChangesThePlayersAttributes) {
  const Profile& plain = ProfileWith(*Defs.SkinDefs.begin(), 0);
  const Profile& slow = ProfileWith(Defs.BackPackDefs.First("HikingBag"), 0);
  const Profile& tough = ProfileWith(Defs.BackPackDefs.First("TurtleShell"), 9);
  EXPECT_GT(slow.KelpoCapacity(), plain.KelpoCapacity());
  EXPECT_LT(slow.MoveSpeed(), plain.MoveSpeed());
  EXPECT_LT(tough.Armor(), plain.Armor());
  EXPECT_LT(tough.KelpoSpeed(), plain.KelpoSpeed());
  EXPECT_EQ(tough.BackPackDef->Name, "TurtleShell");
}

TEST_F(JoinMatchTest, AggressionIsTheShareOfAllPoints) {
  const Profile& first = *Match.Join(1).Profile;
  const Profile& second = *Match.Join(2).Profile;
  EXPECT_EQ(first.Aggression(), 0);
  first.Results->Score = 30;
  second.Results->Score = 10;
  EXPECT_EQ(first.Aggression(), 75);
  EXPECT_EQ(second.Aggression(), 25);
  second.Results->Score = -40;
  EXPECT_EQ(first.Aggression(), 100);
  EXPECT_EQ(second.Aggression(), 0);
}

}  // namespace
}  // namespace kelpo
