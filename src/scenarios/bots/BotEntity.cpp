#include "scenarios/bots/BotEntity.h"

#include <fmt/format.h>

#include "definitions/DropDef.h"
#include "entities/Container.h"
#include "foundation/LogManager.h"
#include "match/NamedTimers.h"
#include "match/enemies/Enemy.h"
#include "match/enemies/NavAspect.h"
#include "match/level/Arena.h"
#include "match/level/Collector.h"
#include "match/level/Pickup.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "pathfinding/PathAgent.h"

namespace kelpo {

BotEntity& BotEntity::TakeOver(class Player& player, const BotParameters& parameters) {
  player.OnStartClient();
  player.Profile->InitForBot();
  player.Profile->State = ProfileState::Connected;
  return player.Create<BotEntity>([&](BotEntity& bot) { bot.Initialize(player, parameters); });
}

void BotEntity::Initialize(class Player& player, const BotParameters& parameters) {
  Player = &player;
  _parameters = parameters;
  NavAspect->InitializeDynamic(player.ServerPosition());
  NavAspect->PathAgent->LookAhead = 0.8f;
}

void BotEntity::OnStart() {
  _moveStrategy.emplace(*Player, U1, _parameters);
  const auto decide = [this](bool (BotEntity::*decision)()) {
    _sequence.AddConditional([this, decision] { return (this->*decision)(); });
  };
  const auto always = [this](void (BotEntity::*action)()) {
    _sequence.AddAlways([this, action] { (this->*action)(); });
  };
  decide(&BotEntity::Wait);
  _sequence.AddConditional([this] { return _moveStrategy->Update(); });
  decide(&BotEntity::ChangePosition);
  decide(&BotEntity::MoveToHeal);
  decide(&BotEntity::MoveToBullet);
  decide(&BotEntity::GoToCollector);
  decide(&BotEntity::MoveToKelpo);
  decide(&BotEntity::MoveForEnemies);
  always(&BotEntity::MoveToNextNavPoint);
  always(&BotEntity::SelectWeapon);
  always(&BotEntity::PerkUse);
  always(&BotEntity::Shoot);

  const Enemy* enemy = _moveStrategy->GetNearest<Enemy>();
  _nextNavigationPoint = enemy == nullptr ? _moveStrategy->Position() : enemy->Position();
  NamedTimers->Start("CHANGING POS!");
  NamedTimers->Start("PERK");
  UpdateKelpostToPassCount();
}

// A bot in the server's world has no client, so this runs the updates of both sides. As for other players,
// the server's comes first, with the input that the bot gave in the last tick.
void BotEntity::Step() {
  if (Player == nullptr) return;
  const bool hasNoClient = Owner().IsEmbeddedBot;
  if (hasNoClient) Player->SharedUpdate(UpdateSide::Server);
  if (_life != Player->Incarnation) {
    _life = Player->Incarnation;  // the player gets to the start position only in the next update
    _lastNavigationPoint.reset();
  } else if (!Player->IsDead) {
    _sequence.Apply();
  }
  if (hasNoClient) {
    Controls().SharedUpdate(UpdateSide::Client);
    Player->SharedUpdate(UpdateSide::Client);
  }
}

Profile& BotEntity::Owner() const { return *Player->Profile; }
Input& BotEntity::Controls() const { return *Owner().Input; }

BaseWeapon* BotEntity::UltimateWeapon() const {
  const auto& weapons = *Owner().Weapons;
  return weapons.Count() > BotParameters::UltWeaponSlot ? weapons[BotParameters::UltWeaponSlot] : nullptr;
}

// Walking

// The bot makes decisions twice per second, but not in the second after ChangePosition.
bool BotEntity::Wait() {
  return !NamedTimers->Delay("WAIT", 500) || !NamedTimers->IsFinished("CHANGING POS!", 1000);
}

bool BotEntity::ChangePosition() {
  if (Player->IsTransferringKelpos || !NamedTimers->Delay("ChangePos", 2000)) return false;
  const float moved = _moveStrategy->GetDistance(_prevPosition);
  _prevPosition = _moveStrategy->Position();
  if (moved > 0.3f) return false;
  NamedTimers->Start("CHANGING POS!");
  const Vector2 anywhere = _moveStrategy->Position() + BotRandom(*Rnd).RandomDirection() * 2;
  return GoTo(_moveStrategy->EnemiesSurround > 0 ? AwayFromEnemies() : anywhere, "CHANGE");
}

bool BotEntity::MoveToHeal() {
  return Player->Health < Player->MaxHealth() * _parameters.HealthToCollect &&
         MoveToResource(ArenaResourceType::Health, "health");
}

bool BotEntity::MoveToBullet() {
  const BaseWeapon* ultimate = UltimateWeapon();
  return ultimate != nullptr &&
         float(ultimate->Ammo) < _parameters.BulletsToCollect * float(ultimate->MaxAmmo()) &&
         MoveToResource(ArenaResourceType::Ammo, "bullet");
}

bool BotEntity::MoveToKelpo() {
  return Player->Kelpos < Owner().KelpoCapacity() && MoveToResource(ArenaResourceType::Kelpos, "kelpos");
}

bool BotEntity::MoveToResource(ArenaResourceType type, const char* name) {
  const float range = type == ArenaResourceType::Kelpos ? _parameters.SearchKelposRange : 8;
  const Pickup* pickup = GetInRange<Pickup>(range, [&](const Pickup& it) {
    const StuffDef& stuff = it.DropDef().StuffDef();
    return stuff.Is(StuffTypeCode::ArenaResource) && stuff.SlotId == static_cast<int>(type);
  });
  if (pickup == nullptr) return false;
  if (_moveStrategy->EnemiesSurround <= 1) return GoTo(pickup->Position, name);
  const Vector2 way = (pickup->Position() - _moveStrategy->Position()).Normalized();
  return GoTo(AwayFromEnemies() + way * U1, name);
}

bool BotEntity::GoToCollector() {
  if (Player->Kelpos == 0 && std::exchange(_searchingCollector, false)) UpdateKelpostToPassCount();
  const bool isNear = GetInRange<Collector>(_parameters.SearchCollectorRange) != nullptr;
  const int enough =
      isNear ? std::min(_kelposToPass, BotParameters::MinKelposToPassOnNearestCollector) : _kelposToPass;
  if (Player->Kelpos > 0 && Player->Kelpos >= enough) _searchingCollector = true;
  if (!_searchingCollector) return false;

  const Collector* target = _moveStrategy->GetNearest<Collector>();
  if (target == nullptr) return _searchingCollector = false;
  const bool isThere = _moveStrategy->GetDistance(target->Position) <= 0.3f;  // waits there
  return GoTo(isThere ? _moveStrategy->Position() : target->Position(), "collector");
}

bool BotEntity::MoveForEnemies() {
  if (_moveStrategy->EnemiesSurround >= 1) return GoTo(AwayFromEnemies(), "enemies_move");
  const Enemy* enemy = _moveStrategy->GetActors<Enemy>().size() >= 3
                           ? _moveStrategy->GetNearest<Enemy>()
                           : GetInRange<Enemy>(_parameters.EnemyRunRange);
  return GoTo(enemy != nullptr ? enemy->Position() : FindSuitableCollectorPositionOrCenter(), "enemies_move");
}

bool BotEntity::GoTo(Vector2 destination, const char* reason) {
  constexpr Vector2 Edge{0.5f, 0.5f};  // the distance that bots keep from the edge of the arena
  const Rect& arena = Player->Arena->Rect;
  _nextNavigationPoint = Vector2::Max(arena.Min() + Edge, Vector2::Min(arena.Max() - Edge, destination));
  if (Controls().WalkAxis == Vector2::Zero)
    _lastNavigationPoint.reset();  // it may have left the path to avoid an enemy
  if (std::exchange(_moveDebugMarker, reason) != reason) {
    Debug(LogOf<BotEntity>(), [&] { return fmt::format("MOVING TARGET WAS CHANGED : {}", reason); });
  }
  return true;
}

Vector2 BotEntity::AwayFromEnemies() const { return _moveStrategy->Position() + _moveStrategy->MoveVector; }

// Returns the position of a random collector, if possible not in the arena's quarter opposite to the bot's.
Vector2 BotEntity::FindSuitableCollectorPositionOrCenter() const {
  const Vector2 own = _moveStrategy->Position();
  std::vector<Vector2> all, suitable;
  for (const Collector* collector : _moveStrategy->GetActors<Collector>()) {
    const Vector2 place = collector->Position;
    if (_moveStrategy->GetDistance(place) < 1) continue;  // the bot is already there
    all.push_back(place);
    if ((place.y >= 0) == (own.y >= 0) || (place.x >= 0) == (own.x >= 0)) suitable.push_back(place);
  }
  if (all.empty()) return Vector2::Zero;
  return Rnd->GetAny(suitable.empty() ? all : suitable);
}

void BotEntity::UpdateKelpostToPassCount() {
  const auto capacity = float(Owner().KelpoCapacity());
  _kelposToPass = BotRandom(*Rnd).Next(Mathf::ToInt(_parameters.MaxKelposCountToPass * capacity),
                                       Mathf::ToInt(_parameters.MinKelposCountToPass * capacity));
}

void BotEntity::MoveToNextNavPoint() {
  PathAgent* path = NavAspect->PathAgent;
  path->Update(_moveStrategy->Position());  // a new path starts from this position
  if (!_lastNavigationPoint || (_nextNavigationPoint - *_lastNavigationPoint).Magnitude() > 0.25f) {
    path->SetDestination(_nextNavigationPoint);
    _lastNavigationPoint = _nextNavigationPoint;
  }
  const Vector2 way = path->Update(_moveStrategy->Position()).Normalized();
  const Vector2 next = _moveStrategy->FindSafeDirection(way, *NavAspect->PathWorld);
  // Corrections of less than 30 degrees wait, or the player would always sway a little.
  if (next == Vector2::Zero || Vector2::Dot(next, Controls().WalkAxis) < 0.86f) Controls().WalkAxis = next;
}

}  // namespace kelpo
