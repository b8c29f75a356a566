#include <gtest/gtest.h>

#include "definitions/BackPackDef.h"
#include "definitions/EnemySettings.h"
#include "definitions/PlayerDef.h"
#include "definitions/WeaponDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "match/AttributeSet.h"
#include "match/level/PlayerStrengthParameters.h"

namespace kelpo {
namespace {

using Action = AttributeModifierActionType;

constexpr AttributeType Damage = AttributeType::WeaponDamage;

struct AttributeTest : testing::Test {
  static AttributeModifierDef Modifier(Action action, std::vector<float> levels) {
    AttributeModifierDef def;
    def.ActionType = action;
    def.AttributeType = Damage;
    def.LevelValues = std::move(levels);
    return def;
  }

  const AttributeDef Def{Damage, 5, 0, 1000};
};

TEST_F(AttributeTest, ModifiersApplyInTheirOrder) {
  const AttributeModifierDef plusHalf = Modifier(Action::Multiple, {0.5f});
  const AttributeModifierDef ten = Modifier(Action::Additive, {10});
  const AttributeModifierDef seven = Modifier(Action::Value, {7});
  const AttributeModifierDef minus2000 = Modifier(Action::Additive, {-2000});
  const struct {
    std::vector<const AttributeModifierDef*> modifiers;
    float value;
  } rows[] = {
      {{}, 100},           {{&plusHalf}, 150},   {{&plusHalf, &plusHalf}, 150}, {{&ten, &plusHalf}, 160},
      {{&ten, &seven}, 7}, {{&seven, &ten}, 17}, {{&minus2000, &ten}, 10},  // clamped after each modifier
  };
  for (const auto& row : rows) {
    Attribute attribute(100, Def);
    for (const AttributeModifierDef* def : row.modifiers) attribute.ApplyModifier({0, *def});
    EXPECT_EQ(attribute.CurrentValue(), row.value) << "row " << &row - rows;
    for (const AttributeModifierDef* def : row.modifiers) attribute.CancelModifier({0, *def});
    EXPECT_EQ(attribute.CurrentValue(), 100);
  }
  EXPECT_EQ(Attribute(std::nullopt, Def).CurrentValue(), 5);
  EXPECT_EQ(Attribute(2000, Def).CurrentValue(), 1000);
}

TEST_F(AttributeTest, ALevelOutOfRangeUsesTheNearestValue) {
  const AttributeModifierDef def = Modifier(Action::Additive, {1, 2, 3});
  for (const auto& [level, value] : {std::pair{-1, 1}, {0, 1}, {2, 3}, {9, 3}})
    EXPECT_EQ(AttributeModifier(level, def).Value, value) << level;
}

// The zombies get stronger with the equipment of all players, and bots have items of the player's levels.
TEST(Upgrades, GiveThePlayerMoreThanTheZombies) {
  const BaseDataFacade& defs = UsePlayableSet();
  using enum AttributeType;
  const auto damage = [](const WeaponDef& weapon, int level) {
    return AttributeSet(weapon, level).GetCurrentValue(WeaponDamage);
  };
  const auto endurance = [&](const BackPackDef& bag, int level) {
    AttributeSet player(defs.PlayerDef->AttributeBaseValues);
    player.ApplyAttributeModifiers(bag, level);
    return player.GetCurrentValue(PlayerMaxHealth) * player.GetCurrentValue(PlayerArmor);
  };
  for (const EnemySettings& arena : defs.EnemySettingsDefs) {
    for (int level = 1; level < 10; ++level) {
      PlayerStrengthParameters zombies;
      zombies.Initialize(4 * 2 * level, 4 * level, arena);  // four players with two weapons and a backpack
      const auto expectMore = [&](const auto& items, const auto& strength, float modifier) {
        for (const auto& item : items) {
          const float gain = strength(item, level) / strength(item, 0);
          if (gain == 1) continue;  // its upgrades improve something else
          EXPECT_GT(gain, modifier) << item.Name << " of level " << level << " in arena " << arena.Id;
        }
      };
      expectMore(defs.WeaponDefs, damage, zombies.EnemyHealthModifier);
      expectMore(defs.BackPackDefs, endurance, zombies.EnemyDamageModifier);
    }
  }
}

}  // namespace
}  // namespace kelpo
