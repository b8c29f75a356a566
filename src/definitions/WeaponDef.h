#pragma once

#include "definitions/BaseInventoryItemDef.h"
#include "definitions/PlayerSkeleton.h"

namespace kelpo {

// The skeleton of a weapon, and its attachments to the character's skeleton: in the hand or on the back, seen
// from the front or from behind. Only those for its kind, melee or range, are set.
struct WeaponSkeletonDescription {
  String ResourceName;
  bool IsMelee = false;
  Optional<PlayerSkeletonAttachment> FrontRangeSide;
  Optional<PlayerSkeletonAttachment> FrontRangeDiagonal;
  Optional<PlayerSkeletonAttachment> FrontRangeDown;
  Optional<PlayerSkeletonAttachment> FrontRangeOnBack;
  Optional<PlayerSkeletonAttachment> FrontMeleeSide;
  Optional<PlayerSkeletonAttachment> FrontMeleeDown;
  Optional<PlayerSkeletonAttachment> FrontMeleeDownDropped;
  Optional<PlayerSkeletonAttachment> FrontMeleeMenu;
  Optional<PlayerSkeletonAttachment> FrontMeleeOnBack;
  Optional<PlayerSkeletonAttachment> BackRangeUp;
  Optional<PlayerSkeletonAttachment> BackRangeOnBack;
  Optional<PlayerSkeletonAttachment> BackMeleeUp;
  Optional<PlayerSkeletonAttachment> BackMeleeUpDropped;
  Optional<PlayerSkeletonAttachment> BackMeleeOnBack;

  std::string Skeleton() const { return "rigs_hero_" + ResourceName; }
  const auto& FrontCurrentAttachment() const { return IsMelee ? FrontMeleeSide : FrontRangeSide; }
  const auto& FrontSecondaryAttachment() const { return IsMelee ? FrontMeleeOnBack : FrontRangeOnBack; }
  const auto& BackCurrentAttachment() const { return IsMelee ? BackMeleeUp : BackRangeUp; }
  const auto& BackSecondaryAttachment() const { return IsMelee ? BackMeleeOnBack : BackRangeOnBack; }

  RECORD(WeaponSkeletonDescription, "Game.Common.StaticData.Models", ResourceName, IsMelee, FrontRangeSide,
         FrontRangeDiagonal, FrontRangeDown, FrontRangeOnBack, FrontMeleeSide, FrontMeleeDown,
         FrontMeleeDownDropped, FrontMeleeMenu, FrontMeleeOnBack, BackRangeUp, BackRangeOnBack, BackMeleeUp,
         BackMeleeUpDropped, BackMeleeOnBack)
};

// Decides the class of a weapon in a match. Any other number acts like Bullet.
ENUMERATION(ProjectileType, "Game.Common.StaticData.Models.Inventory.WeaponDef", Bullet = 0, DamageInSector,
            Hammer, Boomerang, SelfGuided, Laser, FoamBlasterBullet, Pierce, Flamethrower)

struct WeaponDef : BaseInventoryItemWithAttributesDef {
  // The character's animations with this weapon in hand.
  struct WeaponAnimations {
    String ShootSideTop;
    String Shoot;
    String ShootSideBottom;
    String ShootBottom;
    String AimTop;
    String AimBottom;
    String Aim;
    String AimWithRunTop;
    String AimWithRun;
    String ReloadingTop;
    String Reloading;
    String ReloadingBottom;

    RECORD(WeaponAnimations, "Game.Common.StaticData.Models.Inventory.WeaponDef", ShootSideTop, Shoot,
           ShootSideBottom, ShootBottom, AimTop, AimBottom, Aim, AimWithRunTop, AimWithRun, ReloadingTop,
           Reloading, ReloadingBottom)
  };

  struct BulletInfo {
    float FlyDistance = 0;  // unused: the range is the attribute WeaponShootDistance
    float Velocity = 0;
    float Radius = 0;
    float Height = 0;  // above the ground; only for drawing
    String GraphicsName;
    String DeathAnimation;
    float Scale = 0;

    std::string Skeleton() const { return "rigs_bullets_" + GraphicsName; }

    RECORD(BulletInfo, "Game.Common.StaticData.Models.Inventory.WeaponDef", FlyDistance, Velocity, Radius,
           Height, GraphicsName, DeathAnimation, Scale)
  };

  bool DontShowReloadVisual = false;  // the aim cone stays full while the weapon cools down
  std::int32_t AimAngle = 0;          // unused: the angle is the attribute WeaponShootScatter
  String ShootingEffectName;
  bool ScatterRnd = true;             // the fan of a burst starts at a random angle; false: it is symmetric
  float StartPositionShiftRange = 0;  // bullets start up to half of this further forward or back, at random
  float ZoomOutSizeOnAim = 0;
  std::int32_t IncreasedDamageEveryNthShot = 0;  // 0: never
  float IncreasedDamageMultiplier = 1;
  std::int32_t SaveAmmoEveryNthShot = 0;  // 0: never
  Optional<WeaponAnimations> Animations;
  Optional<WeaponSkeletonDescription> SkeletonDescription;
  std::int32_t DelayBeforeShoot = 0;  // milliseconds from the shot to its effect
  ProjectileType Projectile = ProjectileType::Bullet;
  Optional<BulletInfo> Bullet;
  bool IsUltimate = false;
  bool HasDelayForAutoAim = false;
  std::int32_t SoundType = 0;  // 0: a sound for every shot, 1: a loop while firing, else none

  InventoryItemType ItemType() const override {
    return IsUltimate ? InventoryItemType::UltimateWeapon : InventoryItemType::StandardWeapon;
  }

  RECORD(WeaponDef, "Game.Common.StaticData.Models.Inventory", Id, Name, Info, IsHiddenInArsenal,
         UpgradeDefId, AttributesForArsenal, AttributeModifierIds, AttributeBaseValues, DontShowReloadVisual,
         AimAngle, ShootingEffectName, ScatterRnd, StartPositionShiftRange, ZoomOutSizeOnAim,
         IncreasedDamageEveryNthShot, IncreasedDamageMultiplier, SaveAmmoEveryNthShot, Animations,
         SkeletonDescription, DelayBeforeShoot, Projectile, Bullet, IsUltimate, HasDelayForAutoAim, SoundType)
};

}  // namespace kelpo
