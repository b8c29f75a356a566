#include "replication/WireTable.h"

#include "entities/WireTypes.h"
#include "foundation/TypeRegistry.h"
#include "replication/WireForms.h"

namespace kelpo {
namespace {

constexpr std::string_view WeaponMembers =
    "0 NamedTimers, 1 ShotEffectAspect, 3 WeaponDefId, 4 Ammo, 5 Player, 9 CooldownDelay, "
    "14 IsPerformingLongAttack, 17 IsAimingOnTap, 18 IsAimDelayInProgress, 19 WeaponLevel, 20 Profile";

constexpr std::string_view EnemyMembers =
    "0 Velocity, 1 Direction, 2 ThrowingForce, 3 ThrowingDecelerationVelocity, 4 DyingFromThrow, "
    "5 EnemyDescriptor, 6 WaveNumber, 7 TargetPlayer, 8 NavAspect, 9 NamedTimers, 11 Health, 12 State, "
    "13 BodyAspect, 14 BodyAspectToStatic, 15 KilledBy, 16 HittedBy, 17 SharedBodyAspect, 18 Pool, "
    "19 IsDead, 20 Enabled, 21 Incarnation, 22 Position, 23 StatusEffectHolder";

// If a row differs between the two sides, they misread every message with that type. Keys without a member
// are sent as nil.
constexpr WireRow Table[] = {
    {2, "IntegerInterval", false, "0 Min, 1 Max"},
    {3, "Int32", false},
    {4, "FixedVector2", false, "0 X, 1 Y"},
    {5, "Polygon", false, "0 Points"},
    {6, "Vector2[]", false},
    {7, "Vector2", false},
    {9, "String", false},
    {19, "Boolean", false},
    {20, "Single", false},
    {56, "Rect", false},
    {132, "DebugDotsDrawable", true, "1 Dots"},
    {133, "MList<ValueTuple<Vector2,String,Single,Int32>>", true, "1 Item"},
    {134, "ValueTuple<Vector2,String,Single,Int32>", false},
    {135, "Input", true,
     "0 FrameIdx, 1 CurrentWeapon, 2 WalkAxis, 3 DirectionAxis, 5 WalkAxisToSend, 7 OwnerId, 8 "
     "IsGdInfoEnabled, 9 DebugDpsUpdateDelay, 10 TappedInLastFrame, 11 IsAutoAimHeld, 12 IsManualAiming, 13 "
     "ShootWasMade, 14 CurrentActivePerk"},
    {136, "NetId", false},
    {139, "Timer", true, "1 Started, 2 Duration, 3 StartRetrigger, 4 IsStarted"},
    {140, "Int64", false},
    {141, "TimeSpan", false},
    {142, "Arena", true, "0 Rect, 1 PickupPool, 2 EnemyPool, 3 CollectorCreator"},
    {143, "ModelPool<Pickup>", true},
    {144, "ModelPool<Enemy>", true},
    {145, "CollectorCreator", true},
    {146, "Match", true,
     "0 LocationId, 1 State, 2 Results, 3 StartCountdown, 5 Profiles, 6 PlayerStrengthParameters, 7 "
     "Scenario"},
    {147, "MatchState", false},
    {148, "MatchResults", true, "0 PlayerResults"},
    {149, "MList<PlayerScores>", true, "0 Item"},
    {150, "PlayerScores", true,
     "0 Profile, 1 Place, 2 Experience, 3 Score, 4 ScoreKelpos, 5 ScoreZombieKills, 6 ScoreKillAssists, 7 "
     "TransferredKelpos, 8 ZombiesKilled, 9 KillAssists, 10 Rating"},
    {151, "Profile", true, "0 Info, 1 NetId, 4 Results, 5 Input, 8 State, 9 Weapons, 10 Perks"},
    {152, "ProfileData", true, "0 Id, 1 Name, 3 Body, 9 Inventory"},
    {165, "ProfileState", false},
    {166, "MAll<Profile>", true},
    {167, "NamedTimers", true},
    {168, "TimersService", true, "0 GameNow"},
    {169, "SharedBodyAspect", true, "0 Actor"},
    {170, "Actor", true},
    {171, "PDBullet", true,
     "0 StartPosition, 1 Direction, 2 VelocityToView, 3 ExplosionPosition, 8 MadeHit, 10 CollidedWithStatic, "
     "11 OwnerProfile, 12 IsDead, 13 Enabled, 14 Incarnation, 15 Position, 16 Weapon"},
    {172, "PlayerState", true,
     "0 FrameIdx, 1 Position, 2 Velocity, 3 Direction, 4 IsForwardRun, 5 InputDirectionAxisIfUsingWeapon"},
    {173, "PDWeapon", true,
     "4 Ammo, 5 WeaponDefId, 6 Player, 10 CooldownDelay, 14 IsAimingOnTap, 15 IsAimDelayInProgress, 16 "
     "WeaponLevel, 17 Profile"},
    {174, "Player", true,
     "0 Profile, 1 NamedTimers, 3 StartPosition, 4 ForceDestroy, 5 SharedBodyAspect, 6 Health, 7 Kelpos, 9 "
     "GameState, 10 AvailableCollector, 11 PassiveEnemies, 12 AggressiveEnemies, 13 ZoomCameraOut, 15 "
     "KelposBeforTransfering, 16 PackTransferTimer, 17 PredictionResolver, 18 ServerState, 19 IsDead, 20 "
     "Enabled, 21 Incarnation, 22 StatusEffectHolder, 23 CurrentPerkAnimationTimer, 25 CurrentPerkTarget, 26 "
     "CurrentPerkId, 27 RespawnTimer, 28 IsTransferringKelpos"},
    {180, "BaitPerk", true, "4 PerkDefId, 5 PerkLevel, 6 CooldownTimer"},
    {183, "Type", false},
    {185, "MList<BaseWeapon>", true, "0 Item"},
    {186, "BaseWeapon", true},
    {187, "PlayerGameState", false},
    {188, "Collector", true,
     "0 CollectorInfoId, 1 IsBeingLoaded, 2 CollectedCount, 3 ForceDestroy, 4 IsCollecting, 5 IsDead, 6 "
     "Enabled, 7 Incarnation, 8 Position"},
    {189, "MSet<Enemy>", true},
    {190, "Enemy", true, EnemyMembers},
    {191, "EnemyDescriptor", false, "0 EnemyTypeId, 1 EnemySubTypeId"},
    {192, "NavAspect", true},
    {193, "EnemyState", false},
    {194, "BodyAspect", true, "0 Entity"},
    {195, "Entity", true},
    {196, "PredictionResolver<PlayerState>", true},
    {197, "FlameThrowerWeapon", true, WeaponMembers},
    {198, "ShotEffectAspect", true, "0 IncreasedDamage, 1 SaveAmmo"},
    {199, "IncreasedDamageShotEffect", true, "0 DamageMultiplier, 1 ShotNumber, 2 IsActive"},
    {200, "SaveAmmoShotEffect", true, "0 ShotNumber, 1 IsActive"},
    {201, "HammerWeapon", true, WeaponMembers},
    {202, "LaserWeapon", true,
     "0 StartUsingTime, 1 NamedTimers, 2 ShotEffectAspect, 4 WeaponDefId, 5 Ammo, 6 Player, 10 "
     "CooldownDelay, 15 IsPerformingLongAttack, 18 IsAimingOnTap, 19 IsAimDelayInProgress, 20 WeaponLevel, "
     "21 Profile"},
    {203, "PierceWeapon", true, WeaponMembers},
    {204, "SectorDamageWeapon", true, WeaponMembers},
    {206, "ShotEffect", true, "0 ShotNumber, 1 IsActive"},
    {207, "ActivityScoreInfo", false, "0 NetId, 1 Type, 2 Value, 3 ViewActor"},
    {208, "ScoreType", false},
    {209, "DeathReason", false, "0 Victim, 1 Killer, 2 Reason"},
    {210, "ActivityTracker", true},
    {211, "Magnet", true, "0 Position, 2 OwnerPlayer, 3 Duration, 4 Radius"},
    {212, "PhysicsBodyToDebug", true, "1 DebugInfo, 2 Id, 3 IsStatic, 4 Position, 5 Pool, 6 Shapes"},
    {213, "MList<ValueTuple<Vector2[],Boolean>>", true, "1 Item"},
    {214, "ValueTuple<Vector2[],Boolean>", false},
    {215, "ModelPool<PhysicsBodyToDebug>", true},
    {216, "PhysicsWorld", true, "0 DebugBodiesPool, 2 DebugBodies"},
    {217, "MDictionary<Int64,PhysicsBodyToDebug>", true, "0 Item"},
    {218, "WaveGenerator", true, "0 NamedTimers, 1 WaveTimer, 2 WaveNumber"},
    {219, "EnemySpawnZone", true, "0 SpawnArea, 1 Capacity"},
    {220, "BlackEnemy", true, EnemyMembers},
    {221, "FatEnemy", true, EnemyMembers},
    {224, "Obstacle", true,
     "0 ObstacleDefId, 1 Scale, 2 Rotation, 3 NavAspect, 4 SharedBodyAspect, 5 IsDead, 6 Enabled, 7 "
     "Incarnation, 8 Position"},
    {225, "Pickup", true,
     "0 DropDefId, 1 Velocity, 2 PickedBy, 3 Magnet, 4 BodyAspect, 5 Pool, 6 IsDead, 7 Enabled, 8 "
     "Incarnation, 9 Position"},
    {226, "Trap", true,
     "0 NamedTimers, 1 TrapDefId, 2 TriggeredBy, 3 Timer, 4 BodyAspect, 5 Scale, 6 IsDead, 7 Enabled, 8 "
     "Incarnation, 9 Position"},
    {227, "Wall", true,
     "1 Timer, 3 IsDead, 4 Enabled, 5 Incarnation, 6 Position, 7 Radius, 8 CreatorProfile"},
    {228, "BoomerangBullet", true,
     "0 StartTime, 1 Pool, 2 Direction, 3 Velocity, 4 BodyAspect, 5 OwnerProfile, 7 DamageMultiplier, 8 "
     "StartPosition, 9 StartPositionRadius, 10 FlyDistance, 11 MadeHit, 12 IsDead, 13 Enabled, 14 "
     "Incarnation, 15 Position, 16 Weapon"},
    {229, "ModelPool<BoomerangBullet>", true},
    {230, "CollisionTestFakeBullet", true,
     "0 Direction, 1 Velocity, 2 BodyAspect, 3 OwnerProfile, 5 DamageMultiplier, 6 StartPosition, 7 "
     "StartPositionRadius, 8 FlyDistance, 9 MadeHit, 10 IsDead, 11 Enabled, 12 Incarnation, 13 Position, 14 "
     "Weapon"},
    {231, "FoamBlasterBullet", true,
     "0 Pool, 1 DamageValueTimer, 2 Direction, 3 Velocity, 4 BodyAspect, 5 OwnerProfile, 7 DamageMultiplier, "
     "8 StartPosition, 9 StartPositionRadius, 10 FlyDistance, 11 MadeHit, 12 IsDead, 13 Enabled, 14 "
     "Incarnation, 15 Position, 16 Weapon"},
    {232, "ModelPool<FoamBlasterBullet>", true},
    {233, "SelfGuidedBullet", true,
     "0 Pool, 1 DestroyTimer, 2 Target, 3 Direction, 4 Velocity, 5 BodyAspect, 6 OwnerProfile, 8 "
     "DamageMultiplier, 9 StartPosition, 10 StartPositionRadius, 11 FlyDistance, 12 MadeHit, 13 IsDead, 14 "
     "Enabled, 15 Incarnation, 16 Position, 17 Weapon"},
    {234, "ModelPool<SelfGuidedBullet>", true},
    {235, "StraightTrajectoryBullet", true,
     "0 Pool, 1 Direction, 2 Velocity, 3 BodyAspect, 4 OwnerProfile, 6 DamageMultiplier, 7 StartPosition, 8 "
     "StartPositionRadius, 9 FlyDistance, 10 MadeHit, 11 IsDead, 12 Enabled, 13 Incarnation, 14 Position, 15 "
     "Weapon"},
    {236, "ModelPool<StraightTrajectoryBullet>", true},
    {237, "BulletWeapon<StraightTrajectoryBullet>", true, WeaponMembers},
    {238, "BulletWeapon<BoomerangBullet>", true, WeaponMembers},
    {239, "BulletWeapon<SelfGuidedBullet>", true, WeaponMembers},
    {240, "BulletWeapon<FoamBlasterBullet>", true, WeaponMembers},
    {242, "ValueTuple<Boolean,Int32>", false},
    {243, "ValueTuple<Player,Collector,Int32>", false},
    {244, "CollectionItemNetEvent", false, "0 EventType, 1 Index, 2 JointId, 3 Item, 4 Key, 5 Sender"},
    {245, "ItemEventType", false},
    {246, "Object", false},
    {247, "IEntity", true},
    {248, "CollectionSimpleNetEvent", false, "0 EventType, 1 Sender"},
    {249, "CollectionEventType", false},
    {250, "ContainerNetEvent", false, "0 EventType, 1 Id, 2 NetPlayer, 3 Type"},
    {251, "ContainerEventType", false},
    {252, "NetPlayer", false},
    {253, "FieldChangedNetEvent", false, "0 PropertyJoint, 1 NewValue, 2 Sender"},
    {254, "PropertyJointInfo", false},
    {255, "SignalNetEvent", false, "0 JointInfo, 1 Arguments, 2 Sender"},
    {256, "JointInfo", false},
    {259, "StatusEffectType", false},
    {260, "StatusEffectHolder", true, "0 Actor, 1 StatusEffects"},
    {261, "MDictionary<StatusEffectType,StatusEffectBase>", true, "0 Item"},
    {262, "StatusEffectBase", true},
    {263, "BaitStatusEffect", true, "0 OwnerProfile, 1 Target, 2 DurationMs, 3 DestroyTimer"},
    {264, "FlamethrowerBurningStatusEffect", true,
     "0 Damage, 1 DamageDelayMs, 2 OwnerProfile, 3 Target, 4 DurationMs, 5 DestroyTimer"},
    {265, "FreezeStatusEffect", true, "0 OwnerProfile, 1 Target, 2 DurationMs, 3 DestroyTimer"},
    {266, "InkStatusEffect", true, "0 OwnerProfile, 1 Target, 2 DurationMs, 3 DestroyTimer"},
    {267, "ShieldStatusEffect", true, "0 OwnerProfile, 1 Target, 2 DurationMs, 3 DestroyTimer"},
    {268, "StunStatusEffect", true, "0 OwnerProfile, 1 Target, 2 DurationMs, 3 DestroyTimer"},
    {269, "FreezePerk", true, "1 PerkDefId, 2 PerkLevel, 3 CooldownTimer"},
    {270, "InkPerk", true, "1 PerkDefId, 2 PerkLevel, 3 CooldownTimer"},
    {271, "MagnetPerk", true, "1 PerkDefId, 2 PerkLevel, 3 CooldownTimer"},
    {273, "WallPerk", true, "1 PerkDefId, 2 PerkLevel, 3 CooldownTimer"},
    {274, "Byte", false},
    {275, "ValueTuple<Byte,Vector2>", false},
    {281, "BotEntity", true, "0 Player"},
    {283, "BotStarter", true},
    {284, "MDictionary<Int32,Int32>", true, "0 Item"},
    {285, "MList<PerkBase>", true, "0 Item"},
    {286, "PerkBase", true},
    {307, "String[]", false},
    {308, "PlayerStrengthParameters", false,
     "0 WeaponLevelSum, 1 BackpackLevelSum, 2 EnemyHealthModifier, 3 EnemyDamageModifier"},
    {313, "SByte", false},
    {314, "BaseMatchScenario", true},
    {315, "DurationScenario", true, "0 MatchTimer, 1 IsActive, 2 IsFinished"},
    {317, "TutorialMatchScenario", true, "0 UsedScenarioSteps, 1 MatchTimer, 2 IsActive, 3 IsFinished"},
    {318, "MList<BaseScenarioStep>", true, "0 Item"},
    {319, "BaseScenarioStep", true},
    {320, "KelposCollectedScenarioGoal", true},
    {321, "KelposPickedUpScenarioGoal", true},
    {322, "EnemyKilledScenarioGoal", true},
    {323, "SpawnCollectorStep", true},
    {324, "SpawnKelposStep", true},
    {326, "CollectorAtDistanceScenarioGoal", true},
    {327, "EnemyAgredScenarioGoal", true},
    {328, "HintScenarioStep", true},
    {329, "DelayScenarioStep", true},
    {330, "PlayerAtPositionScenarioGoal", true},
    {331, "PlayerDisabledScenarioStep", true},
    {332, "SpawnPlayerAtPositionStep", true},
    {333, "RigAnimationStep", true},
    {334, "RigAnimationStepSettings", false,
     "0 IsLastAnimationIdle, 1 ResourceId, 2 AnimationsNameList, 3 xSpawnPosition, 4 ySpawnPosition, 5 "
     "SortingOrder, 6 CustomScale, 7 Scale"},
    {335, "TutorialDoor", true, "0 IsDead, 1 Enabled, 2 Incarnation, 3 Position"},
    {336, "DoorRemoveStep", true},
    {337, "DoorSpawnStep", true},
    {338, "TutorialDoorSettings", false, "0 ResourceId, 1 Position, 2 Rotation, 3 Scale"},
    {339, "ZombiesQuantityGoalStep", true},
    {340, "PickupWeaponScenarioStep", true},
    {341, "ManualAttackStickStep", true},
    {342, "MovementStickStep", true},
    {343, "TutorialMatchScenarioManager", true,
     "1 SwitchWeaponVisibility, 2 AutoAim, 3 ManualAim, 4 Perks1Visibility, 5 Perks2Visibility, 6 "
     "HasNormalWeapon, 7 HasUltWeapon, 8 IsUltAmmoQuantityInfinite, 9 SwitchWeaponAvailability"},
    {344, "TutorialSpawnEnemiesStep", true},
    {345, "SpawnNormalWeaponStep", true},
    {346, "AutoAttackStickStep", true},
    {347, "SwitchWeaponStickStepGoal", true},
    {348, "TutorialFingerSettings", false,
     "0 StartPos, 1 EndPos, 2 Period, 3 IsReversible, 4 AnimationName, 5 Anchor"},
    {349, "ValueTuple<Boolean,Boolean>", false},
    {350, "WeaponAvailabilityStep", true},
    {351, "AttackOrTimeGoal", true},
    {353, "PerkStickUsageGoal", true},
    {354, "KillAliveEnemiesStep", true},
    {355, "ValueTuple<Single,Boolean>", false},
    {356, "TutorialBotEntity", true, "0 Profile"},
    {357, "BotScenarioStep", true, "0 SpawnedEnemies"},
    {358, "MList<TutorialBotEntity>", true, "0 Item"},
    {359, "ValueTuple<String,Boolean>", false},
    {360, "SwitchWeaponAvailabilityStep", true},
};

}  // namespace

void RegisterWireTable() {
  RegisterWireTypes(Table);
  Types();  // registers the simple types under the names in the table
  AddWireForms<bool, std::int8_t, std::uint8_t, std::int32_t, std::int64_t, float, std::string, TimeSpan,
               NetId>();
  AddWireForms<Vector2, Rect, FixedVector2, IntegerInterval, Polygon, std::vector<Vector2>,
               std::vector<std::string>>();
}

}  // namespace kelpo
