#include "simulation/DisplayRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "client/rooms/PVPRoom.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/level/Pickup.h"
#include "match/perks/Magnet.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/Bullet.h"
#include "match/weapons/PDBullet.h"
#include "match/weapons/PierceWeapon.h"
#include "presentation/effects/ExplosionView.h"
#include "presentation/effects/PaintingEffect.h"
#include "presentation/players/PlayerView.h"
#include "presentation/things/PickupEffectView.h"

namespace kelpo {

// Notes what happens in a match between two frames.
class MatchWitness final : public Entity, public IListener {
 public:
  std::vector<std::vector<Vector2>> Flights;  // the ways of the bullets that have ended
  std::vector<const Profile*> Takers;         // of items that weren't pulled by a magnet

  void Rules(ListenerContext& context) override {
    context.For<Bullet>()
        .On([](const Bullet& it) { return std::pair(it.Incarnation(), it.Position()); })
        .OfRuleName("Rule_MatchWitness_1")
        .RunNewValueFrom([this](const Bullet& it, const std::pair<int, Vector2>& now) {
          auto& [life, way] = _ways[&it];
          if (std::exchange(life, now.first) != now.first) way.clear();
          way.push_back(now.second);
        });
    context.For<Bullet>()
        .On([](const Bullet& it) { return it.IsDead(); })
        .OfRuleName("Rule_MatchWitness_2")
        .RunNewValueFrom([this](const Bullet& it, bool isDead) {
          if (!isDead) return;
          Flights.push_back(_ways[&it].second);
          Flights.back().push_back(it.Position);
        });
    context.For<PDBullet>()
        .On([](const PDBullet& it) { return it.IsDead(); })
        .OfRuleName("Rule_MatchWitness_3")
        .RunNewValueFrom([this](const PDBullet& it, bool isDead) {
          if (isDead) Flights.push_back({it.ExplosionPosition});
        });
    context.For<Pickup>()
        .On([](const Pickup& it) { return it.IsDead && it.Magnet == nullptr ? it.PickedBy() : nullptr; })
        .OfRuleName("Rule_MatchWitness_4")
        .RunNewValue([this](const Profile* taker) {
          if (taker != nullptr) Takers.push_back(taker);
        });
  }

 private:
  std::map<const Bullet*, std::pair<int, std::vector<Vector2>>> _ways;  // with the number of its life
};

namespace {

float DistanceToWay(Vector2 place, const std::vector<Vector2>& way) {
  float nearest = Vector2::Distance(place, way.front());
  for (std::size_t i = 1; i < way.size(); ++i) {
    const Vector2 part = way[i] - way[i - 1];
    const float length = part.Magnitude();
    const float along =
        length == 0 ? 0 : Mathf::Clamp01(Vector2::Dot(place - way[i - 1], part) / (length * length));
    nearest = std::min(nearest, Vector2::Distance(place, way[i - 1] + part * along));
  }
  return nearest;
}

bool IsTinted(const PlayerView& view) {
  return std::ranges::any_of(view.Object().AllBelow<Renderer>(true), [](const Renderer* it) {
    return it->Properties.Light == PaintingEffect::Frozen.Color;
  });
}

}  // namespace

DisplayRules::DisplayRules(const HeadlessClient& game, Complaint complain)
    : _game(game), _complain(std::move(complain)), _objectsWithoutMatch(CountObjects()) {
  Types().Add<MatchWitness>("Simulation.MatchWitness");
}

void DisplayRules::Check() {
  FindMatch();
  if (_witness == nullptr) return CheckStage();
  // Behind the results, the world stands still, but the bot goes on steering the figure.
  const auto* const room = dynamic_cast<const PVPRoom*>(_game.Client.Rooms.Room());
  if (room != nullptr && room->IsOver()) return;
  CheckFigures();
  CheckBursts();
  CheckItems();
  _witness->Flights.clear();
  _witness->Takers.clear();
}

void DisplayRules::FindMatch() {
  const auto* const room = dynamic_cast<const BaseBattleRoom*>(_game.Client.Rooms.Room());
  const auto match = room == nullptr ? nullptr : room->SharedCore;
  if (match == nullptr) _witness = nullptr;
  if (match == nullptr || match == _match.lock()) return;
  _match = match;
  _witness = &match->Container.Create<MatchWitness>();
  _framesWithoutMatch = 0;
  _since.clear();
  _bursts.clear();
  _figures.clear();
}

void DisplayRules::CheckFigures() {
  constexpr float Near = 1.5f;
  for (const PlayerView* view : _witness->GetAll<PlayerView>()) {
    const Player* const player = view->Model;
    const bool isShown = player != nullptr && view->IsEnabled && !player->IsDead && view->Object().IsActive();
    const auto looksLike = [&](StatusEffectType effect, bool isSeen) {
      return isShown && isSeen && !player->StatusEffectHolder->IsActive(effect);
    };
    const bool isAway = isShown && Vector2::Distance(view->Place().FlatPosition(),
                                                     player->CurrentStateToView()->Position) >= Near;
    Limit(
        view->IsCurrent() ? "the own figure isn't where the player is" : "a figure isn't where its player is",
        *view, isAway);
    Limit("a figure looks frozen without being so", *view,
          looksLike(StatusEffectType::Freeze, IsTinted(*view)));
    Limit("a figure shows a bait that has ended", *view,
          looksLike(StatusEffectType::Bait,
                    view->BaitEffect != nullptr && view->BaitEffect->Object().IsActive()));
  }
}

// Complains if the condition holds for more than a second.
void DisplayRules::Limit(const std::string& rule, const PlayerView& view, bool holds) {
  const std::pair key(rule, &view);
  if (!holds) return void(_since.erase(key));
  const double now = _game.Stage.Clock.Time;
  if (now - _since.try_emplace(key, now).first->second > 1)
    _complain(rule, fmt::format("{} at {}, shown at {}", view.Model->Profile->NetId->Id,
                                view.Model->CurrentStateToView()->Position->ToString(),
                                view.Place().FlatPosition().ToString()));
}

// Crossbows show their bolts as bursts, at the player.
void DisplayRules::CheckBursts() {
  constexpr float Near = 1.5f;
  std::map<const Entity*, Vector2> shown;
  for (const BulletExplosionView* view : _witness->GetAll<BulletExplosionView>()) {
    if (!view->Object().IsActive()) continue;
    const Vector2 place = shown[view] = view->Place().FlatPosition();
    if (const auto last = _bursts.find(view); last != _bursts.end() && last->second == place) continue;
    const bool isEnd = std::ranges::any_of(_witness->Flights,
                                           [&](const auto& way) { return DistanceToWay(place, way) < Near; });
    const bool isBolt = std::ranges::any_of(_witness->GetAll<PlayerView>(), [&](const PlayerView* it) {
      if (Vector2::Distance(place, it->Place().FlatPosition()) > 2 * Near) return false;
      return std::ranges::any_of(*it->Model->Profile->Weapons, [](const BaseWeapon* weapon) {
        return dynamic_cast<const PierceWeapon*>(weapon) != nullptr;  // they may have put it away by now
      });
    });
    if (!isEnd && !isBolt)
      _complain("a bullet bursts where it wasn't",
                fmt::format("at {}, {} bullets have ended", place.ToString(), _witness->Flights.size()));
  }
  _bursts = std::move(shown);
}

void DisplayRules::CheckItems() {
  constexpr float Reach = 11;
  std::set<const AnyView*> receivers;
  for (const PickupEffectView* flight : _witness->GetAll<PickupEffectView>()) {
    if (!flight->Object().IsActive()) continue;
    receivers.insert(flight->Target);
    const auto* const player = dynamic_cast<const PlayerView*>(flight->Target());
    if (player == nullptr) continue;
    const Vector2 place = flight->Place().FlatPosition(), goal = player->Place().FlatPosition();
    if (Vector2::Distance(place, goal) > Reach)
      _complain("an item flies to its player from far away",
                fmt::format("from {} to {}", place.ToString(), goal.ToString()));
  }
  for (const PlayerView* view : _witness->GetAll<PlayerView>()) {
    // Flights end at once if the figure jumps away: into a new life, or after the game has hung.
    const Vector2 place = view->Place().FlatPosition();
    const bool hasJumped = Vector2::Distance(std::exchange(_figures[view], place), place) > 1;
    const bool hasTaken =
        std::ranges::find(_witness->Takers, view->Model->Profile()) != _witness->Takers.end();
    if (hasTaken && !hasJumped && !receivers.contains(view))
      _complain("an item doesn't fly to the player who took it", view->Model->Profile->ToString());
  }
}

// Destroyed objects disappear at the end of a frame.
void DisplayRules::CheckStage() {
  if (++_framesWithoutMatch != 10) return;
  const std::size_t count = CountObjects();
  if (count != _objectsWithoutMatch)
    _complain("something stays on the stage after a match",
              fmt::format("{} objects instead of {}", count, _objectsWithoutMatch));
}

std::size_t DisplayRules::CountObjects() const {
  std::size_t count = 0;
  for (const auto& scene : _game.Stage.Scenes()) {
    if (scene->Name() != "Screens") count += scene->Root().AllBelow<Transform>(true).size();
  }
  return count;
}

}  // namespace kelpo
