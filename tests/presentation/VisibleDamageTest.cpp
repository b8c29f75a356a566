#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>

#include "definitions/EnemySettings.h"
#include "definitions/InitialInventoryDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/picture/Renderer.h"
#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/Transform.h"
#include "presentation/enemies/EnemyView.h"
#include "presentation/fixtures/DesktopMatch.h"
#include "presentation/players/PlayerView.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// Whether a figure does something that can hurt: it plays an animation once, and doesn't only react.
bool IsStriking(const Renderer& it) {
  constexpr std::string_view Reactions[] = {"appear", "agro", "damage"};
  auto* skeleton = it.Owner().Get<SkeletonAnimation>();
  if (skeleton == nullptr || !skeleton->HasData()) return false;
  const bool hasLegs = skeleton->State().Current(0) != nullptr;  // effects on the ground have none
  for (const int track : {0, 1, 2}) {
    const auto entry = skeleton->State().Current(track);
    if (entry == nullptr || entry->Clip == nullptr || entry->IsLooping || entry->IsComplete()) continue;
    if (!hasLegs || std::ranges::find(Reactions, entry->Clip->Name) == std::end(Reactions)) return true;
  }
  return false;
}

// What a witness has seen in one or more matches.
struct Report {
  struct Sum {
    float All = 0, Unseen = 0;
    std::string Example = "";
    float Share() const { return Unseen / All; }
  };
  Sum Losses;    // of health, by all players; Unseen: while nothing was seen to reach them
  Sum Hits;      // of this player's weapons; Unseen: at places that no weapon was seen to reach
  int Seed = 0;  // of the current match
};

// Watches a player's screen, and compares it with what happens to the health of players and zombies.
class Witness {
 public:
  Witness(const WatchedMatch& match, Report& report)
      : _match(match), _report(report), _start(match.Stage.Clock.Time) {
    for (const PlayerView* view : All<PlayerView>()) {
      if (view->IsCurrent()) _self = view;
    }
  }

  void Look() {  // call it after each frame
    const double now = _match.Stage.Clock.Time;
    for (const auto& scene : _match.Stage.Scenes()) {
      for (const Renderer* it : scene->Root().AllBelow<Renderer>(true)) {
        if (it->IsOn()) LookAt(*it);
      }
    }
    // Later, nobody would see a connection. A shot's way to the server and back takes some time.
    while (!_strikes.empty() && now - _strikes.front().Time > 0.2) _strikes.pop_front();
    while (!_weapons.empty() && now - _weapons.front().Time > 0.4) _weapons.pop_front();

    for (const PlayerView* it : All<PlayerView>()) {
      const float loss = LossOf(it->Model());
      if (loss > 0) Judge(_report.Losses, loss, AreaOf(*it, "Body/Front"), _strikes);
    }
    for (const EnemyView* it : All<EnemyView>()) {
      const bool isHurt = LossOf(it->Model()) > 0 && it->Model->HittedBy == _self->Model->Profile();
      if (isHurt) _hits.push_back({now, AreaOf(*it, "Body")});
    }
    // A zombie can react a little before it is seen to be hit.
    for (; !_hits.empty() && now - _hits.front().Time > 0.1; _hits.pop_front())
      Judge(_report.Hits, 1, _hits.front().Area, _weapons);
  }

 private:
  struct Sight {
    double Time;
    Rect Area;
  };

  template <typename T>
  std::vector<T*> All() const {
    return _match.Client.World.Domain.All<T>();
  }

  void LookAt(const Renderer& it) {
    const double now = _match.Stage.Clock.Time;
    const std::string path = it.Owner().Path();
    const auto is = [&](std::string_view name) { return path.find(name) != path.npos; };
    const SceneObject* body = _self->Object().Find("Body");
    if (it.Owner().Parent() == body && IsStriking(it)) {
      // Whatever players do with their hands happens in front of them.
      const Vector2 ahead{body->Transform().LocalScale->x, 0};
      _weapons.push_back({now, Rect::FromCenterSize(_self->Place().FlatPosition() + ahead, {2, 4})});
    }
    const bool isTrap = is("Trap") && !IsStriking(it);
    if (isTrap || is("Bullet") || is("Gun") || is("Ray") || is("bubbles"))
      _weapons.push_back({now, it.Bounds()});
    if (isTrap || (is("Enemy") && IsStriking(it))) _strikes.push_back({now, it.Bounds()});
  }

  // Returns how much health it has lost since the last frame.
  template <typename T>
  float LossOf(const T* it) {
    return it != nullptr ? std::exchange(_health[it], it->Health()) - it->Health() : 0;
  }

  static Rect AreaOf(const AnyView& view, const char* figure) {
    return view.Object().Find(figure)->Get<Renderer>()->Bounds();
  }

  void Judge(Report::Sum& sum, float amount, const Rect& victim, const std::deque<Sight>& causes) const {
    constexpr float Near = 0.2f;
    const auto reaches = [&](const Sight& it) {
      const float x = std::max({it.Area.x - victim.XMax(), victim.x - it.Area.XMax(), 0.0f});
      const float y = std::max({it.Area.y - victim.YMax(), victim.y - it.Area.YMax(), 0.0f});
      return std::hypot(x, y) < Near;
    };
    sum.All += amount;
    if (std::ranges::any_of(causes, reaches)) return;
    sum.Unseen += amount;
    sum.Example = fmt::format("with SEED={} after {:.1f} s at {}", _report.Seed,
                              _match.Stage.Clock.Time - _start, victim.Center().ToString());
  }

  const WatchedMatch& _match;
  Report& _report;
  const double _start;
  const PlayerView* _self = nullptr;
  std::deque<Sight> _strikes, _weapons;  // what has been seen that can hurt players, and zombies
  std::deque<Sight> _hits;               // zombies that this player has hurt
  std::map<const void*, float> _health;
};

// Watches four matches of 90 seconds. SEED=n plays others, LONG_RUN=100 plays four hundred.
void Watch(const std::vector<int>& weapons, const std::vector<int>& ultimateWeapons, const char* zombies) {
  Report report;
  const int first = FromEnvironment("SEED", 70);
  for (int seed = first; seed < first + Times(4); ++seed) {
    report.Seed = seed;
    std::mt19937 random{unsigned(seed)};
    const ChangedPlayableSet set([&](DefinitionsDto& it) {
      InitialSlots& slots = *it.InitialInventoryDef->InitialSlots;
      slots.WeaponStandard = Choose(random, weapons);
      slots.WeaponUltimate = Choose(random, ultimateWeapons);
      for (EnemySettings& settings : it.EnemySettingsDefs) {
        settings.MaxEnemies = 25;  // in a crowd, there is always something that could be the cause
        for (EnemyType& type : settings.EnemyTypes) {
          type.Weight = type.Name == "Special";
          type.MultiWave = false;
          for (EnemySubType& kind : type.SubTypes) kind.Weight = kind.Name == zombies;
        }
      }
    });
    DesktopMatch match(seed, random);
    Witness witness(match.Match, report);
    match.Play([&] { witness.Look(); }, 1);  // single blows; of many in a row, one always fits
  }
  EXPECT_LT(report.Losses.Share(), 0.02f)
      << "Players are hurt by nothing that can be seen, for example " << report.Losses.Example;
  EXPECT_LT(report.Hits.Share(), 0.07f)
      << "Weapons hit zombies where they aren't seen to go, for example " << report.Hits.Example;
}

TEST(VisibleDamage, ByBlowsAndExplosions) { Watch({items::Bat}, {items::Hammer}, "Skill-Black"); }
TEST(VisibleDamage, ByShotsAndShocks) {
  using namespace items;
  Watch({Shotgun, Sprayer, Crossbow, Boomerang, Pistol},
        {Minigun, BubbleGun, HeatRay, RocketLauncher, FoamBlaster}, "Fat");
}

}  // namespace
}  // namespace kelpo
