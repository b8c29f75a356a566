#include "match/MatchTypes.h"

#include "entities/WireName.h"
#include "match/Actor.h"
#include "match/BodyAspect.h"
#include "match/NamedTimers.h"
#include "match/PhysicsBodyToDebug.h"
#include "match/PhysicsWorld.h"
#include "match/SharedBodyAspect.h"
#include "match/Timer.h"
#include "match/effects/FlamethrowerBurningStatusEffect.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/BlackEnemy.h"
#include "match/enemies/EnemySpawnZone.h"
#include "match/enemies/FatEnemy.h"
#include "match/enemies/NavAspect.h"
#include "match/enemies/WaveGenerator.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Arena.h"
#include "match/level/BaseMatchScenario.h"
#include "match/level/Collector.h"
#include "match/level/CollectorCreator.h"
#include "match/level/DebugDotsDrawable.h"
#include "match/level/Match.h"
#include "match/level/MatchResults.h"
#include "match/level/Obstacle.h"
#include "match/level/Pickup.h"
#include "match/perks/BaitPerk.h"
#include "match/perks/FreezePerk.h"
#include "match/perks/InkPerk.h"
#include "match/perks/Magnet.h"
#include "match/perks/MagnetPerk.h"
#include "match/perks/Trap.h"
#include "match/perks/Wall.h"
#include "match/perks/WallPerk.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "match/weapons/Bullet.h"
#include "match/weapons/BulletWeapon.h"
#include "match/weapons/FlameThrowerWeapon.h"
#include "match/weapons/HammerWeapon.h"
#include "match/weapons/LaserWeapon.h"
#include "match/weapons/PDBullet.h"
#include "match/weapons/PDWeapon.h"
#include "match/weapons/PierceWeapon.h"
#include "match/weapons/SectorDamageWeapon.h"
#include "replication/WireForms.h"
#include "replication/WireTable.h"

namespace kelpo {
namespace {

void RegisterLevel(TypeRegistry& types) {
  types.Add<Match>("KelpoLogic.Match");
  types.Add<MatchResults>("KelpoLogic.Models.Match.MatchResults");
  types.Add<BaseMatchScenario>("KelpoLogic.Models.Match.MatchScenarios.BaseMatchScenario");
  AddDerivedTypes<BaseMatchScenario, DurationScenario>("KelpoLogic.Models.Match.MatchScenarios");
  types.Add<ActivityTracker>("KelpoLogic.Models.Match.ActivityTracker");
  types.Add<Arena>("KelpoLogic.Arena");
  types.Add<CollectorCreator>("KelpoLogic.Models.Match.CollectorCreator");
  AddDerivedTypes<Actor, Collector, Obstacle, Pickup>("KelpoLogic.Models.Match.Actors");
  types.Add<DebugDotsDrawable>("KelpoLogic.DebugDotsDrawable");
  AddGenericTypes<MList<PlayerScores*>, ModelPool<Pickup>, MList<DebugDotsDrawable::Dot>>();
  AddWireForms<MatchState, ScoreType, ActivityScoreInfo, DeathReason, PlayerStrengthParameters,
               std::optional<PlayerStrengthParameters>, DebugDotsDrawable::Dot>();
}

void RegisterPlayers(TypeRegistry& types) {
  types.Add<Profile>("KelpoLogic.Profile");
  types.Add<ProfileData>("KelpoLogic.Models.Match.Statics.ProfileData");
  types.Add<PlayerScores>("KelpoLogic.Models.Match.Statics.PlayerScores");
  types.Add<Input>("KelpoLogic.Input");
  AddDerivedTypes<Actor, Player>("KelpoLogic.Models.Match.Actors");
  types.Add<PlayerState>("KelpoLogic.PredictionDependent.State.PlayerState");
  AddGenericTypes<MAll<Profile*>, MDictionary<int, int>, PredictionResolver<PlayerState>>();
  AddWireForms<ProfileState, PlayerGameState, std::tuple<bool, int>, std::tuple<Player*, Collector*, int>,
               std::tuple<std::uint8_t, Vector2>>();

  types.Add<StatusEffectHolder>("KelpoLogic.Models.Match.Actors.StatusEffectHolder");
  types.Add<StatusEffectBase>("KelpoLogic.Models.Match.StatusEffects.StatusEffectBase");
  AddDerivedTypes<StatusEffectBase, BaitStatusEffect, FlamethrowerBurningStatusEffect, FreezeStatusEffect,
                  InkStatusEffect, ShieldStatusEffect, StunStatusEffect>(
      "KelpoLogic.Models.Match.StatusEffects");
  AddWireForms<StatusEffectType>();
  AddGenericTypes<MDictionary<StatusEffectType, StatusEffectBase*>>();
}

void RegisterPerks(TypeRegistry& types) {
  types.Add<PerkBase>("KelpoLogic.Models.Match.Perks.PerkBase");
  AddDerivedTypes<PerkBase, BaitPerk, FreezePerk, InkPerk, MagnetPerk, WallPerk>(
      "KelpoLogic.Models.Match.Perks");
  types.Add<Magnet>("KelpoLogic.Models.Match.Magnet");
  AddDerivedTypes<Actor, Trap, Wall>("KelpoLogic.Models.Match.Actors");
  AddGenericTypes<MList<PerkBase*>>();
}

void RegisterWeapons(TypeRegistry& types) {
  types.Add<BaseWeapon>("KelpoLogic.Models.BaseWeapon");
  AddDerivedTypes<BaseWeapon, PDWeapon>("KelpoLogic.PredictionDependent.Game.Weapons");
  AddDerivedTypes<BaseWeapon, Weapon>("KelpoLogic.Models.Weapons");
  AddDerivedTypes<Weapon, FlameThrowerWeapon, HammerWeapon, LaserWeapon, PierceWeapon, SectorDamageWeapon>(
      "KelpoLogic.Models.Weapons");
  types.Add<ShotEffectAspect>("KelpoLogic.Models.Weapons.ShotEffectAspect");
  types.Add<ShotEffect>("KelpoLogic.Models.Weapons.ShotEffects.ShotEffect");
  AddDerivedTypes<ShotEffect, IncreasedDamageShotEffect, SaveAmmoShotEffect>(
      "KelpoLogic.Models.Weapons.ShotEffects");

  AddDerivedTypes<Actor, PDBullet>("KelpoLogic.PredictionDependent.State");
  AddDerivedTypes<Actor, Bullet>("KelpoLogic.Models.Match.Actors.Bullets");
  AddDerivedTypes<Bullet, BoomerangBullet, FoamBlasterBullet, SelfGuidedBullet, StraightTrajectoryBullet,
                  CollisionTestFakeBullet>("KelpoLogic.Models.Match.Actors.Bullets");
  AddGenericTypes<MList<BaseWeapon*>, ModelPool<BoomerangBullet>, ModelPool<FoamBlasterBullet>,
                  ModelPool<SelfGuidedBullet>, ModelPool<StraightTrajectoryBullet>>();
  const auto addBulletWeapon = []<typename T>(std::type_identity<T>) {
    Types().Add<BulletWeapon<T>>(WireName<BulletWeapon<T>>::Get()).template Base<Weapon>();
  };
  addBulletWeapon(std::type_identity<StraightTrajectoryBullet>());
  addBulletWeapon(std::type_identity<BoomerangBullet>());
  addBulletWeapon(std::type_identity<SelfGuidedBullet>());
  addBulletWeapon(std::type_identity<FoamBlasterBullet>());
}

void RegisterEnemies(TypeRegistry& types) {
  AddDerivedTypes<Actor, Enemy>("KelpoLogic.Models.Match.Actors");
  AddDerivedTypes<Enemy, BlackEnemy, FatEnemy>("KelpoLogic.Models.Match.Actors");
  types.Add<NavAspect>("KelpoLogic.Models.Match.Actors.NavAspect");
  types.Add<EnemySpawnZone>("KelpoLogic.Models.Match.SpawnZones.EnemySpawnZone");
  types.Add<WaveGenerator>("KelpoLogic.Models.Match.WaveGenerator");
  AddGenericTypes<ModelPool<Enemy>, MSet<Enemy*>>();
  AddWireForms<EnemyDescriptor, EnemyState>();
}

}  // namespace

void RegisterMatchTypes() {
  RegisterWireTable();
  TypeRegistry& types = Types();
  types.Add<Entity>("Brantix.ActiveNode.Entities.Entity");

  types.Add<TimersService>("KelpoLogic.TimersService");
  types.Add<Timer>("KelpoLogic.Timer");
  types.Add<NamedTimers>("KelpoLogic.NamedTimers");

  types.Add<Actor>("KelpoLogic.Models.Match.Actors.Actor");
  types.Add<BodyAspect>("KelpoLogic.Models.Match.Actors.BodyAspect");
  types.Add<SharedBodyAspect>("KelpoLogic.PredictionDependent.SharedBodyAspect");

  types.Add<PhysicsWorld>("KelpoLogic.Models.Match.PhysicsWorld");
  types.Add<PhysicsBodyToDebug>("KelpoLogic.Models.Match.PhysicsBodyToDebug");
  AddGenericTypes<MList<PhysicsBodyToDebug::Shape>, MDictionary<std::int64_t, PhysicsBodyToDebug*>,
                  ModelPool<PhysicsBodyToDebug>>();
  AddWireForms<PhysicsBodyToDebug::Shape>();

  RegisterLevel(types);
  RegisterPlayers(types);
  RegisterPerks(types);
  RegisterWeapons(types);
  RegisterEnemies(types);
}

}  // namespace kelpo
