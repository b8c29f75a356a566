#include <gmock/gmock.h>

#include "definitions/DefinitionsDto.h"
#include "protocol/Codec.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

// Both ends count on these numbers of items.
TEST(DefinitionsDto, RecordsHaveTheirNumberOfItems) {
  const std::vector<std::pair<const Form*, std::size_t>> expected{
      {&FormOf<DefinitionsDto>(), 29},
      {&FormOf<DescriptiveInfo>(), 5},
      {&FormOf<WeaponDef>(), 25},
      {&FormOf<WeaponDef::WeaponAnimations>(), 12},
      {&FormOf<WeaponDef::BulletInfo>(), 7},
      {&FormOf<WeaponSkeletonDescription>(), 16},
      {&FormOf<PlayerSkeletonAttachment>(), 2},
      {&FormOf<PerkDef>(), 11},
      {&FormOf<BackPackDef>(), 8},
      {&FormOf<BackpackSkeletonDescription>(), 3},
      {&FormOf<SkinDef>(), 8},
      {&FormOf<ItemUpgradeDef>(), 3},
      {&FormOf<ItemLevelRequirements>(), 2},
      {&FormOf<AttributeDef>(), 6},
      {&FormOf<AttributeModifierDef>(), 5},
      {&FormOf<DropDef>(), 5},
      {&FormOf<ShopItemDef>(), 6},
      {&FormOf<ChestDef>(), 5},
      {&FormOf<ChestItem>(), 4},
      {&FormOf<StuffDef>(), 5},
      {&FormOf<ChestBattlePointDef>(), 5},
      {&FormOf<ResourceDef>(), 4},
      {&FormOf<CommonSettings>(), 14},
      {&FormOf<CommonSettings::PlaceMultiplier>(), 2},
      {&FormOf<CommonSettings::AggrSettings>(), 6},
      {&FormOf<CommonSettings::ExplosionEffectSettings>(), 2},
      {&FormOf<CommonSettings::BaitPerkSettings>(), 3},
      {&FormOf<CommonSettings::HammerWeaponSettings>(), 3},
      {&FormOf<CommonSettings::BoomerangSettings>(), 2},
      {&FormOf<CommonSettings::SelfGuidedWeaponSettings>(), 1},
      {&FormOf<CommonSettings::LaserWeaponSettings>(), 3},
      {&FormOf<CommonSettings::FoamBlasterSettings>(), 5},
      {&FormOf<CommonSettings::FlamethrowerSettings>(), 3},
      {&FormOf<CommonSettings::EnemyBehaviourSettings>(), 4},
      {&FormOf<RankDef>(), 1},
      {&FormOf<PlayerDef>(), 8},
      {&FormOf<StatusEffectDef>(), 5},
      {&FormOf<MatchmakingStickerDef>(), 2},
      {&FormOf<ResourceExpire>(), 2},
      {&FormOf<ResourceExpireConfig>(), 3},
      {&FormOf<InitialInventoryDef>(), 2},
      {&FormOf<InitialSlots>(), 5},
      {&FormOf<UserNameParts>(), 2},
      {&FormOf<ScheduleLocationDefs>(), 3},
      {&FormOf<EnemySettings>(), 12},
      {&FormOf<BasicEnemyStats>(), 5},
      {&FormOf<BasicEnemyStatsMultipliers>(), 5},
      {&FormOf<EnemyModifierFormula>(), 3},
      {&FormOf<EnemyType>(), 6},
      {&FormOf<EnemySubType>(), 10},
      {&FormOf<EnemyViewDef>(), 17},
      {&FormOf<EnemyViewDef::EnemyAnimations>(), 7},
      {&FormOf<LevelDef>(), 14},
      {&FormOf<LevelDef::ObjectOnLevel>(), 6},
      {&FormOf<TilingBrushInfo>(), 5},
      {&FormOf<PlayerSpawnZoneInfo>(), 2},
      {&FormOf<EnemySpawnZoneInfo>(), 2},
      {&FormOf<CollectorSpawnZoneInfo>(), 2},
      {&FormOf<CollectorInfo>(), 8},
      {&FormOf<ActivityRewards>(), 4},
      {&FormOf<BotActivityRewards>(), 4},
      {&FormOf<SpecificEnemyReward>(), 2},
      {&FormOf<MatchRewards>(), 1},
      {&FormOf<ObstacleDef>(), 4},
      {&FormOf<DecorDef>(), 3},
      {&FormOf<TrapDef>(), 10},
      {&FormOf<SoundFxDef>(), 11},
      {&FormOf<Rect>(), 4},
      {&FormOf<Polygon>(), 1},
  };
  for (const auto& [form, count] : expected) EXPECT_EQ(form->members.size(), count) << form->name;
}

TEST(DefinitionsDto, Bytes) {
  EXPECT_THAT(Encode(ItemLevelRequirements{10, 500}), ElementsAre(0x92, 0x0A, 0xD1, 0x01, 0xF4));
  EXPECT_THAT(Encode(CommonSettings::PlaceMultiplier{2, {1.5}}), ElementsAre(0x92, 0x02, 0x90));
  EXPECT_THAT(Encode(Optional<DescriptiveInfo>()), ElementsAre(0xC0));
  EXPECT_THAT(Encode(Vector2{1.5f, -2}), ElementsAre(0x92, 0xCA, 0x3F, 0xC0, 0, 0, 0xCA, 0xC0, 0, 0, 0));
  EXPECT_THAT(Encode(Polygon()), ElementsAre(0x91, 0xC0));

  SkinDef skin;
  skin.ResourceName = "r";
  EXPECT_THAT(Encode(skin), ElementsAre(0x98, 0x00, 0xC0, 0xC0, 0xC2, 0x00, 0xA1, 'r', 0xC0, 0xC0));
}

TEST(DefinitionsDto, AWrongCountNamesTheRecord) {
  const std::vector<std::uint8_t> bytes{0xDC, 0x00, 0x1C};
  try {
    Decode<DefinitionsDto>(bytes);
    FAIL();
  } catch (const InvalidData& e) {
    EXPECT_STREQ(e.what(),
                 "Expected 29 items, got 28 while reading entity "
                 "'Brantix.Common.StaticData.Models.DefinitionsDto'");
  }
}

}  // namespace
}  // namespace kelpo
