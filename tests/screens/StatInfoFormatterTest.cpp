#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "screens/arsenal/StatInfoFormatter.h"

namespace kelpo {
namespace {

using items::Bait, items::Kid, items::Pistol, items::SchoolBag;

struct Case {
  const char* What;
  int Item;
  int Level;  // -1: it isn't owned
  const char* Shown;
};

class StatInfoFormatterTest : public testing::TestWithParam<Case> {};

TEST_P(StatInfoFormatterTest, ShowsTheValuesOfTheNextLevel) {
  // Three modifiers with three levels each. At the second level, they double the value, add 5, or replace the
  // value.
  const ChangedPlayableSet defs([](DefinitionsDto& set) {
    const auto change = [&](int id, AttributeModifierActionType action, AttributeType type,
                            std::vector<float> values) {
      AttributeModifierDef def;
      def.Id = id, def.ActionType = action, def.AttributeType = type, def.LevelValues = std::move(values);
      set.AtributeModifiers.push_back(std::move(def));
    };
    using enum AttributeModifierActionType;
    change(901, Multiple, AttributeType::WeaponDamage, {0, 1, 1.005f});
    change(902, Additive, AttributeType::PlayerMaxHealth, {0, 5, 10000});
    change(903, Value, AttributeType::PerkRadius, {1, 2.5f, 3});
    for (auto& weapon : set.WeaponDefs) {
      if (weapon.Id != Pistol) continue;
      weapon.AttributeBaseValues = {{AttributeType::WeaponDamage, 18}};  // ammunition keeps its default, 0
      weapon.AttributesForArsenal = {AttributeType::WeaponMaxAmmo, AttributeType::WeaponDamage};
      weapon.AttributeModifierIds = {{AttributeType::WeaponDamage, 901}};
    }
    for (auto& bag : set.BackPackDefs) {
      bag.AttributesForArsenal = {AttributeType::PlayerMaxHealth};
      bag.AttributeModifierIds = {{AttributeType::PlayerMaxHealth, 902}};
    }
    for (auto& perk : set.PerkDefs) {
      perk.AttributesForArsenal = {AttributeType::PerkRadius};
      perk.AttributeModifierIds = {{AttributeType::PerkRadius, 903}};
      perk.Target = PerkTarget::Self;
    }
  });
  const auto& [what, item, level, shown] = GetParam();
  std::string text;
  for (const StatInfo& stat :
       GetGameItemStatInfos(BaseDataFacade::Instance().InventoryItems[item], std::max(level, 0), level < 0)) {
    text += stat.Info.Icon.substr(6) + " " + stat.CurrentValue;
    text += stat.NextValue.empty() ? "; " : " > " + stat.NextValue + "; ";
  }
  EXPECT_EQ(text, shown);
}

INSTANTIATE_TEST_SUITE_P(
    Items, StatInfoFormatterTest,
    testing::Values(Case{"Weapon", Pistol, 0, "WeaponMaxAmmo 0; WeaponDamage 18 > 36; "},
                    Case{"LockedWeapon", Pistol, -1, "WeaponMaxAmmo 0; WeaponDamage 18; "},
                    Case{"WeaponThatHardlyGrows", Pistol, 1, "WeaponMaxAmmo 0; WeaponDamage 36 > 36.1; "},
                    Case{"BestWeapon", Pistol, 2, "WeaponMaxAmmo 0; WeaponDamage 36.1; "},
                    Case{"Backpack", SchoolBag, 0, "PlayerMaxHealth 100 > 105; "},
                    Case{"BackpackThatReachesTheLimit", SchoolBag, 1, "PlayerMaxHealth 105 > 1000; "},
                    Case{"Perk", Bait, 0, "PerkRadius 1.0 > 2.5; PerkTarget PERK_TARGET_SELF; "},
                    Case{"Skin", Kid, 0, ""}),
    [](const auto& test) { return test.param.What; });

}  // namespace
}  // namespace kelpo
