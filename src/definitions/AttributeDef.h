#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

// Attributes of weapons, perks and players, which an item's level can change. Times are in milliseconds.
ENUMERATION(AttributeType, "Game.Common.StaticData.Models.Attributes", WeaponDamage = 0, WeaponMaxAmmo,
            WeaponShootDelay, WeaponShootScatter, WeaponShootDistance, WeaponAimDelay, WeaponBurstDelay,
            WeaponBurstCount, WeaponDotDamage, WeaponDotDelay, WeaponDotDuration, WeaponClipCells,
            WeaponClipCellRecoveryDelay, WeaponThrowOffVelocity, WeaponThrowOffDecelerationVelocity,
            PlayerMaxHealth, PlayerMovementSpeed, PlayerKelpoSpeed, PlayerKelpoCapacity,
            PlayerOthersPerkDuration, PlayerArmor, PlayerMedKitCapacity, PlayerAmmoKitCapacity, PerkDuration,
            PerkCooldown, PerkRadius, PerkDistance)

// Base and current values are clamped to MinValue and MaxValue. If these contradict, MinValue wins.
struct AttributeDef {
  AttributeType Type{};
  float BaseValue = 0;  // for owners without a base value of their own
  float MinValue = 0;
  float MaxValue = 0;
  String ArsenalFormat = "{0:D}";  // how the arsenal shows the value; "{0:0.0}": with one decimal place
  Optional<DescriptiveInfo> Info;

  RECORD(AttributeDef, "Game.Common.StaticData.Models.Attributes", Type, BaseValue, MinValue, MaxValue,
         ArsenalFormat, Info)
};

// What a modifier with the number n does. Value: sets the current value to n. Multiple: adds n times the base
// value. Additive: adds n. Any other type acts like Value.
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
