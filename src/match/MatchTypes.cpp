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
  types.Add<DurationScenario>("KelpoLogic.Models.Match.MatchScenarios.DurationScenario")
      .Base<BaseMatchScenario>();
  types.Add<ActivityTracker>("KelpoLogic.Models.Match.ActivityTracker");
  types.Add<Arena>("KelpoLogic.Arena");
  types.Add<CollectorCreator>("KelpoLogic.Models.Match.CollectorCreator");
  types.Add<Collector>("KelpoLogic.Models.Match.Actors.Collector").Base<Actor>();
  types.Add<Obstacle>("KelpoLogic.Models.Match.Actors.Obstacle").Base<Actor>();
  types.Add<Pickup>("KelpoLogic.Models.Match.Actors.Pickup").Base<Actor>();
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
  types.Add<Player>("KelpoLogic.Models.Match.Actors.Player").Base<Actor>();
  types.Add<PlayerState>("KelpoLogic.PredictionDependent.State.PlayerState");
  AddGenericTypes<MAll<Profile*>, MDictionary<int, int>, PredictionResolver<PlayerState>>();
  AddWireForms<ProfileState, PlayerGameState, std::tuple<bool, int>, std::tuple<Player*, Collector*, int>,
               std::tuple<std::uint8_t, Vector2>>();

  types.Add<StatusEffectHolder>("KelpoLogic.Models.Match.Actors.StatusEffectHolder");
  types.Add<StatusEffectBase>("KelpoLogic.Models.Match.StatusEffects.StatusEffectBase");
  const auto addEffect = [&]<typename T>(std::type_identity<T>, const char* name) {
    types.Add<T>(std::string("KelpoLogic.Models.Match.StatusEffects.") + name)
        .template Base<StatusEffectBase>();
  };
  addEffect(std::type_identity<BaitStatusEffect>(), "BaitStatusEffect");
  addEffect(std::type_identity<FlamethrowerBurningStatusEffect>(), "FlamethrowerBurningStatusEffect");
  addEffect(std::type_identity<FreezeStatusEffect>(), "FreezeStatusEffect");
  addEffect(std::type_identity<InkStatusEffect>(), "InkStatusEffect");
  addEffect(std::type_identity<ShieldStatusEffect>(), "ShieldStatusEffect");
  addEffect(std::type_identity<StunStatusEffect>(), "StunStatusEffect");
  AddWireForms<StatusEffectType>();
  AddGenericTypes<MDictionary<StatusEffectType, StatusEffectBase*>>();
}

void RegisterPerks(TypeRegistry& types) {
  types.Add<PerkBase>("KelpoLogic.Models.Match.Perks.PerkBase");
  types.Add<BaitPerk>("KelpoLogic.Models.Match.Perks.BaitPerk").Base<PerkBase>();
  types.Add<FreezePerk>("KelpoLogic.Models.Match.Perks.FreezePerk").Base<PerkBase>();
  types.Add<InkPerk>("KelpoLogic.Models.Match.Perks.InkPerk").Base<PerkBase>();
  types.Add<MagnetPerk>("KelpoLogic.Models.Match.Perks.MagnetPerk").Base<PerkBase>();
  types.Add<WallPerk>("KelpoLogic.Models.Match.Perks.WallPerk").Base<PerkBase>();
  types.Add<Magnet>("KelpoLogic.Models.Match.Magnet");
  types.Add<Trap>("KelpoLogic.Models.Match.Actors.Trap").Base<Actor>();
  types.Add<Wall>("KelpoLogic.Models.Match.Actors.Wall").Base<Actor>();
  AddGenericTypes<MList<PerkBase*>>();
}

void RegisterWeapons(TypeRegistry& types) {
  types.Add<BaseWeapon>("KelpoLogic.Models.BaseWeapon");
  types.Add<PDWeapon>("KelpoLogic.PredictionDependent.Game.Weapons.PDWeapon").Base<BaseWeapon>();
  types.Add<PDBullet>("KelpoLogic.PredictionDependent.State.PDBullet").Base<Actor>();
  types.Add<Weapon>("KelpoLogic.Models.Weapons.Weapon").Base<BaseWeapon>();
  types.Add<FlameThrowerWeapon>("KelpoLogic.Models.Weapons.FlameThrowerWeapon").Base<Weapon>();
  types.Add<HammerWeapon>("KelpoLogic.Models.Weapons.HammerWeapon").Base<Weapon>();
  types.Add<LaserWeapon>("KelpoLogic.Models.Weapons.LaserWeapon").Base<Weapon>();
  types.Add<PierceWeapon>("KelpoLogic.Models.Weapons.PierceWeapon").Base<Weapon>();
  types.Add<SectorDamageWeapon>("KelpoLogic.Models.Weapons.SectorDamageWeapon").Base<Weapon>();
  types.Add<ShotEffectAspect>("KelpoLogic.Models.Weapons.ShotEffectAspect");
  types.Add<ShotEffect>("KelpoLogic.Models.Weapons.ShotEffects.ShotEffect");
  types.Add<IncreasedDamageShotEffect>("KelpoLogic.Models.Weapons.ShotEffects.IncreasedDamageShotEffect")
      .Base<ShotEffect>();
  types.Add<SaveAmmoShotEffect>("KelpoLogic.Models.Weapons.ShotEffects.SaveAmmoShotEffect")
      .Base<ShotEffect>();

  types.Add<Bullet>("KelpoLogic.Models.Match.Actors.Bullets.Bullet").Base<Actor>();
  types.Add<BoomerangBullet>("KelpoLogic.Models.Match.Actors.Bullets.BoomerangBullet").Base<Bullet>();
  types.Add<FoamBlasterBullet>("KelpoLogic.Models.Match.Actors.Bullets.FoamBlasterBullet").Base<Bullet>();
  types.Add<SelfGuidedBullet>("KelpoLogic.Models.Match.Actors.Bullets.SelfGuidedBullet").Base<Bullet>();
  types.Add<StraightTrajectoryBullet>("KelpoLogic.Models.Match.Actors.Bullets.StraightTrajectoryBullet")
      .Base<Bullet>();
  types.Add<CollisionTestFakeBullet>("KelpoLogic.Models.Match.Actors.Bullets.CollisionTestFakeBullet")
      .Base<Bullet>();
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
  types.Add<Enemy>("KelpoLogic.Models.Match.Actors.Enemy").Base<Actor>();
  types.Add<BlackEnemy>("KelpoLogic.Models.Match.Actors.BlackEnemy").Base<Enemy>();
  types.Add<FatEnemy>("KelpoLogic.Models.Match.Actors.FatEnemy").Base<Enemy>();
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
