#include <gtest/gtest.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/fixtures/TestMatch.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {
namespace {

using enum StatusEffectType;

struct StatusEffectsTest : testing::Test {
  TestMatch Match;
  Player& Caster = Match.Join(1);
  Player& Other = Match.Join(2);
  Player& Target = Match.Join(3);
  StatusEffectHolder& Effects = *Target.StatusEffectHolder;
};

TEST_F(StatusEffectsTest, AnEffectEndsAfterItsTimeAndCanBeRestarted) {
  Effects.ApplyStatusEffect(Caster, Stun, 1000);
  Effects.ApplyStatusEffect(Caster, Ink, 500);
  Match.Run(400ms);
  Effects.ApplyStatusEffect(Other, Stun, 2000);
  Match.Run(1900ms);
  EXPECT_FALSE(Effects.IsActive(Ink));
  ASSERT_TRUE(Effects.IsActive(Stun));
  EXPECT_EQ(Effects.Find(Stun)->OwnerProfile, Other.Profile);
  EXPECT_EQ(Effects.Find(Stun)->Target, &Target);
  Match.Run(100ms);
  EXPECT_FALSE(Effects.IsActive(Stun));
}

TEST_F(StatusEffectsTest, EquipmentShortensStatusEffects) {
  UserProfileEntry account = NewAccount(4);
  account.InventorySlot->Backpack = items::MedicBag;
  account.Inventories[items::MedicBag].Level = 9;
  StatusEffectHolder& effects = *Match.Join(account).StatusEffectHolder;
  effects.ApplyStatusEffect(Caster, Freeze, 1500);
  Match.Run(900ms);
  EXPECT_TRUE(effects.IsActive(Freeze));
  Match.Run(100ms);
  EXPECT_FALSE(effects.IsActive(Freeze));
}

TEST_F(StatusEffectsTest, BaitAttractsMoreEnemies) {
  EXPECT_EQ(Effects.ExtraAggressiveEnemies() + Effects.ExtraPassiveEnemies(), 0);
  Effects.ApplyStatusEffect(Caster, Bait, 1000);
  EXPECT_GT(Effects.ExtraAggressiveEnemies(), 0);
  EXPECT_GT(Effects.ExtraPassiveEnemies(), 0);
  Match.Run(1s);
  EXPECT_EQ(Effects.ExtraAggressiveEnemies() + Effects.ExtraPassiveEnemies(), 0);
}

TEST_F(StatusEffectsTest, AllCanBeCleared) {
  for (const StatusEffectType type : {Bait, Shield, Freeze}) Effects.ApplyStatusEffect(Caster, type, 1000);
  Effects.ClearAllEffects();
  EXPECT_TRUE(Effects.StatusEffects->IsEmpty());
  Effects.ClearAllEffects();
  Match.Run(2s);
}

}  // namespace
}  // namespace kelpo
