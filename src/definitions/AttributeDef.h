#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

// The numbers that grow with an item's level. Delays and durations are milliseconds.
ENUMERATION(AttributeType, "Game.Common.StaticData.Models.Attributes", WeaponDamage = 0, WeaponMaxAmmo,
            WeaponShootDelay, WeaponShootScatter, WeaponShootDistance, WeaponAimDelay, WeaponBurstDelay,
            WeaponBurstCount, WeaponDotDamage, WeaponDotDelay, WeaponDotDuration, WeaponClipCells,
            WeaponClipCellRecoveryDelay, WeaponThrowOffVelocity, WeaponThrowOffDecelerationVelocity,
            PlayerMaxHealth, PlayerMovementSpeed, PlayerKelpoSpeed, PlayerKelpoCapacity,
            PlayerOthersPerkDuration, PlayerArmor, PlayerMedKitCapacity, PlayerAmmoKitCapacity, PerkDuration,
            PerkCooldown, PerkRadius, PerkDistance)

// Every base and current value of an attribute stays within its bounds; MinValue wins over MaxValue.
struct AttributeDef {
  AttributeType Type{};
  float BaseValue = 0;  // of an owner that has no base value of its own
  float MinValue = 0;
  float MaxValue = 0;
  String ArsenalFormat = "{0:D}";  // "{0:0.0}": how the arsenal shows the value
  Optional<DescriptiveInfo> Info;

  RECORD(AttributeDef, "Game.Common.StaticData.Models.Attributes", Type, BaseValue, MinValue, MaxValue,
         ArsenalFormat, Info)
};

// Value replaces the current value, Multiple adds that many times the base value, Additive adds. Any other
// number acts like Value.
ENUMERATION(AttributeModifierActionType, "Game.Common.StaticData.Models.Attributes", Value = 0, Multiple = 1,
            Additive = 9)

// How an attribute changes with the item's level, which is the index into LevelValues.
struct AttributeModifierDef : BaseDef {
  AttributeModifierActionType ActionType{};
  kelpo::AttributeType AttributeType{};
  Array<float> LevelValues;

  RECORD(AttributeModifierDef, "Game.Common.StaticData.Models.Attributes", Id, Name, ActionType,
         AttributeType, LevelValues)
};

}  // namespace kelpo
