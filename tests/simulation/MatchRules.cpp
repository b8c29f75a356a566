#include "simulation/MatchRules.h"

#include <fmt/format.h>

#include "definitions/LevelDef.h"
#include "match/SharedBodyAspect.h"
#include "match/TimersService.h"
#include "match/effects/StatusEffectBase.h"
#include "match/enemies/Enemy.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"
#include "match/level/MatchResults.h"
#include "match/level/Pickup.h"
#include "match/perks/Magnet.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/PDBullet.h"
#include "physics/QuibBody.h"
#include "server/MatchHost.h"
#include "server/MatchQueue.h"

namespace kelpo {
namespace {

constexpr TimeSpan LongestPause = 500ms;  // between the inputs of a player whose connection works

}  // namespace

MatchRules::MatchRules(const MatchHost& match, Complaint complain)
    : _match(match), _complain(std::move(complain)) {}

void MatchRules::Check() {
  const Domain& world = _match.World().Domain;
  const Match* match = world.Get<Match>();
  if (match == nullptr || std::exchange(_now, world.Get<TimersService>()->GameNow()) == _now) return;
  ReadLog();
  CheckScores();
  Expect(world.All<Profile>().size() == MatchQueue::Places, "a match has another number of participants");
  if (match->State != MatchState::InProgress) return;
  for (const Player* player : world.All<Player>()) CheckPlayer(*player);
  for (const Enemy* enemy : world.All<Enemy>()) CheckEnemy(*enemy);
  CheckThings();
  CheckEffects();
}

void MatchRules::CheckResults(const MatchResults& results) {
  for (const PlayerScores* better : *results.PlayerResults) {
    for (const PlayerScores* worse : *results.PlayerResults)
      Expect(better->Score <= worse->Score || better->Place < worse->Place, "more points give a worse place");
  }
}

// Each point and each kill counts once, and for the right player.
void MatchRules::ReadLog() {
  for (const AnyNetEvent& event : _match.World().Dispatcher.Log.Since(_lastEvent)) {
    _lastEvent = CommonOf(event).Number;
    const auto* const change = std::get_if<FieldChangedNetEvent>(&event);
    if (change != nullptr && change->PropertyJoint->Name == "Incarnation") _killed.erase(change->Sender);
    if (change != nullptr && change->PropertyJoint->Name == "FrameIdx") _inputs[change->Sender] = _now;
    if (change != nullptr && change->PropertyJoint->Name == "Position" &&
        dynamic_cast<const PlayerState*>(change->Sender) != nullptr)
      _positions[change->Sender] = change->NewValue.As<Vector2>();
    if (change != nullptr && change->PropertyJoint->Name == "StartPosition") {
      const auto* const bullet = dynamic_cast<const PDBullet*>(change->Sender);
      const Player* const shooter = bullet == nullptr ? nullptr : bullet->Weapon->Player();
      if (shooter != nullptr && _positions.contains(shooter->ServerState()) &&
          Vector2::Distance(change->NewValue.As<Vector2>(), _positions[shooter->ServerState()]) > 2)
        _complain("a bullet starts far from its player",
                  fmt::format("{} at {}, not {}", shooter->Profile->NetId->Id,
                              change->NewValue.As<Vector2>().ToString(),
                              _positions[shooter->ServerState()].ToString()));
    }
    const auto* const signal = std::get_if<SignalNetEvent>(&event);
    if (signal == nullptr || signal->JointInfo->Name != "ScoreChanged") continue;
    const auto& score = signal->Arguments.As<ActivityScoreInfo>();
    _points[score.NetId.Id] += score.Value;
    if (score.Type != ScoreType::ZombieKilled) continue;
    ++_kills[score.NetId.Id];
    Expect(_killed.insert(score.ViewActor).second, "a zombie was killed twice");
  }
}

void MatchRules::CheckScores() {
  for (const Profile* profile : _match.World().Domain.All<Profile>()) {
    const PlayerScores& scores = *profile->Results;
    const int player = profile->NetId->Id;
    Expect(scores.Score == _points[player], "a score isn't the sum of its points");
    Expect(scores.Score == scores.ScoreKelpos + scores.ScoreZombieKills + scores.ScoreKillAssists,
           "a score isn't the sum of its parts");
    Expect(scores.ZombiesKilled == _kills[player], "a player's kills weren't all counted");
  }
}

void MatchRules::CheckPlayer(const Player& player) {
  const bool isConnected = player.Profile->State == ProfileState::Connected;
  Limit("a connected player doesn't return from death", &player, isConnected && player.IsDead, 15s);
  Limit("a player who is away is in the arena", &player, !isConnected && !player.IsDead, 0s);
  Expect(player.IsDead || Field().Contains(player.ServerPosition()), "a player is outside of the arena");
  Expect(player.IsDead || player.SharedBodyAspect->Body->IsEnabled,
         "things and traps don't notice a player who is in the arena");
  Limit("a player loads kelpos without having any", &player,
        player.IsTransferringKelpos && player.Kelpos == 0, 0s);
  Expect(player.AvailableCollector() == nullptr || !player.AvailableCollector->IsDestroyed(),
         "a player stands at a collector that is gone");
  Expect(player.Kelpos >= 0 && player.Health >= 0, "a player has negative kelpos or health");
  Expect(player.IsDead || player.Health > 0, "a player lives without health");
  for (const MSet<Enemy*>* enemies : {player.PassiveEnemies(), player.AggressiveEnemies()}) {
    for (const Enemy* enemy : *enemies)
      Expect(enemy->TargetPlayer == &player, "a zombie counts for a player whom it doesn't chase");
  }
}

void MatchRules::CheckEnemy(const Enemy& enemy) {
  if (enemy.IsDead) return Limit("a zombie stays", &enemy, false, 0s);
  const bool isLeaving = enemy.State != EnemyState::Walk || enemy.Health <= 0;
  Limit("a zombie stays", &enemy, isLeaving && enemy.State != EnemyState::Throwing, 5s);
  Expect(Field().Contains(enemy.Position), "a zombie is outside of the arena");
  const Player* const target = enemy.TargetPlayer();
  Limit("a zombie chases a dead player", &enemy, target != nullptr && target->IsDead && !enemy.CannotAct(),
        1s);
}

void MatchRules::CheckThings() {
  const Domain& world = _match.World().Domain;
  for (const PDBullet* bullet : world.All<PDBullet>()) {
    const bool isAlone = !bullet->IsDead && bullet->OwnerProfile->State != ProfileState::Connected;
    Limit("a bullet of a player who has left hangs in the air", bullet, isAlone, 3s);
  }
  for (const Pickup* pickup : world.All<Pickup>()) {
    Expect(pickup->IsDead || pickup->PickedBy() == nullptr, "a thing was taken but is still there");
    Expect(pickup->IsDead || Field().Contains(pickup->Position), "a thing lies outside of the arena");
    const auto mustGetIt = [&](const Player* player) { return MustGet(*player, *pickup); };
    Limit("a player can't take a thing that they stand on", pickup,
          std::ranges::any_of(world.All<Player>(), mustGetIt), LongestPause);
  }
}

// Players whose input is missing don't move. They may get the thing only when their connection works again.
// Those who walk against a wall beside the fence may be pushed out of the arena and back in each step, and so
// miss things.
bool MatchRules::MustGet(const Player& player, const Pickup& thing) const {
  if (thing.IsDead || thing.Magnet != nullptr || player.CannotAct() || !player.CanPickUp(thing)) return false;
  for (const Wall* wall : _match.World().Domain.All<Wall>()) {
    if (Vector2::Distance(player.ServerPosition(), wall->Position) < wall->Radius + 1) return false;
  }
  const auto input = _inputs.find(player.Profile->Input());
  return input != _inputs.end() && _now - input->second < LongestPause &&
         Vector2::Distance(player.ServerPosition(), thing.Position) < 1;
}

void MatchRules::CheckEffects() {
  for (const StatusEffectBase* effect : _match.World().Domain.All<StatusEffectBase>())
    Expect(!effect->Target->IsDead, "an effect outlives its player or zombie");
}

Rect MatchRules::Field() const { return _match.World().Domain.Get<Match>()->LevelDef().Rect; }

void MatchRules::Expect(bool holds, const std::string& rule) {
  if (!holds) _complain(rule, fmt::format("{} at {:.1f} s", _match.ToString(), float(_now / 100ms) / 10));
}

void MatchRules::Limit(const std::string& rule, const void* about, bool holds, TimeSpan atMost) {
  const std::pair key(rule, about);
  if (!holds) return void(_since.erase(key));
  Expect(_now - _since.try_emplace(key, _now).first->second <= atMost, rule);
}

}  // namespace kelpo
