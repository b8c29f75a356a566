#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <map>

#include "definitions/InitialInventoryDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/picture/Renderer.h"
#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Graphic.h"
#include "presentation/fixtures/DesktopMatch.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// Looks at everything that is drawn, and notices what changes and quickly changes back, again and again. It
// knows nothing of the game.
class Onlooker {
 public:
  explicit Onlooker(Stage& stage) : _stage(stage), _start(stage.Clock.Time) {}

  // What went to and fro, with the moments when it did so for at least the third time in a row.
  std::map<std::string, std::vector<std::string>> Flicker;

  void Look() {  // call it after each frame
    const Rect picture = _stage.The<Painter>().MainCamera()->Area();
    for (const auto& scene : _stage.Scenes()) {
      for (Graphic* it : scene->Root().AllBelow<Graphic>(true)) LookAt(*it, {});
      for (Renderer* it : scene->Root().AllBelow<Renderer>(true)) {
        const Transform& transform = it->Owner().Transform();
        const Vector2 place = transform.FlatPosition();
        if (!picture.Contains(place) || !LookAt(*it, place)) continue;
        Watch(*it, "goes right", _things[it].X.Grows(place.x));
        Watch(*it, "goes up", _things[it].Y.Grows(place.y));
        Watch(*it, "is mirrored", transform.Scale().x < 0);
      }
    }
  }

 private:
  // A direction along an axis. It changes with the first step back that can be seen.
  struct Way {
    float Farthest = 0, Sign = 1;

    bool Grows(float now) {
      constexpr float Visible = 0.1f;  // 12 pixels; what shakes on purpose moves less
      const float step = (now - Farthest) * Sign;
      if (step < -Visible) Sign = -Sign;
      if (step < -Visible || step > 0) Farthest = now;
      return Sign > 0;
    }
  };
  struct Trait {
    Value Now, Before;
    double Changed = 0;
    int Returns = 0;  // how often in a row it quickly changed back
  };
  struct Thing {
    AnyHandle Identity;  // another component may get the memory of one that is gone
    bool IsShown = false;
    Vector2 Start, End;  // where it appeared, and where it was last seen
    Way X, Y;
    std::map<std::string_view, Trait> Traits;

    // Whether the eye takes what appears there for the same thing. What appears farther away is another one,
    // and so is what appears at the old start: the next bullet.
    bool CanReappearAt(Vector2 place) const {
      return Vector2::Distance(place, End) < std::min(0.5f, Vector2::Distance(place, Start) + 0.1f);
    }
  };

  // Whether it has played an animation to the end: an effect that is over.
  static bool IsOver(const Component& it) {
    auto* skeleton = it.Owner().Get<SkeletonAnimation>();
    if (skeleton == nullptr || !skeleton->HasData()) return false;
    return std::ranges::any_of(std::array{0, 1}, [&](int track) {
      const auto last = skeleton->State().Current(track);
      return last != nullptr && last->Clip != nullptr && !last->IsLooping && last->IsComplete();
    });
  }

  // Returns whether it is shown.
  bool LookAt(Component& it, Vector2 place) {
    const AnyField* color = it.FindField("Color");
    const bool isShown = it.IsOn() && (color == nullptr || color->GetValue().As<Color>().a > 0.5f);
    // What appears there next is another effect: each bullet of a minigun bursts in the same place.
    if (!isShown && IsOver(it)) return _things.erase(&it), false;
    Thing& thing = _things[&it];
    const bool appears = isShown && !thing.IsShown;
    const AnyHandle identity(&it);
    if (!(thing.Identity == identity) || (appears && !thing.CanReappearAt(place))) thing = {identity};
    if (appears) thing.Start = place;
    thing.IsShown = isShown;
    Watch(it, "is shown", isShown);
    if (!isShown) return false;
    thing.End = place;
    for (std::size_t i = 0; i < it.Type().MemberCount(); ++i) {
      if (const auto* field = dynamic_cast<AnyField*>(&it.Type().Member(it, i)))
        Watch(it, it.Type().MemberName(i), field->GetValue());
    }
    auto* skeleton = it.Owner().Get<SkeletonAnimation>();
    const auto playing = skeleton != nullptr && skeleton->HasData() ? skeleton->State().Current(0) : nullptr;
    if (playing != nullptr && playing->Clip != nullptr) Watch(it, "animation", playing->Clip->Name);
    return true;
  }

  void Watch(const Component& it, std::string_view name, const Value& now) {
    constexpr double Quick = 0.3;  // seconds
    Trait& trait = _things[&it].Traits[name];
    if (trait.Now == now) return;
    const double time = _stage.Clock.Time - _start;
    const bool isReturn = trait.Before == now && time - trait.Changed < Quick;
    trait.Returns = isReturn ? trait.Returns + 1 : 0;
    trait.Changed = time;
    trait.Before = std::exchange(trait.Now, now);
    if (trait.Returns < 3) return;
    const std::string place = it.Owner().Transform().FlatPosition().ToString();
    const std::string text = now.Is<std::string>() ? ", to " + now.As<std::string>() : "";
    Flicker[fmt::format("{} ({})", it.Owner().Path(), name)].push_back(
        fmt::format("after {:.1f} s at {}{}", time, place, text));
  }

  Stage& _stage;
  const double _start;
  std::map<const Component*, Thing> _things;
};

// Watches 90 seconds of a match. SEED=n plays another one, LONG_RUN=100 plays a hundred.
TEST(Flicker, NothingGoesToAndFro) {
  const int first = FromEnvironment("SEED", 70);
  for (int seed = first; seed < first + Times(1); ++seed) {
    std::mt19937 random{unsigned(seed)};
    const ChangedPlayableSet set([&](DefinitionsDto& it) {
      using namespace items;
      InitialSlots& slots = *it.InitialInventoryDef->InitialSlots;
      slots.WeaponStandard = Choose(random, {Shotgun, Sprayer, Bat, Crossbow, Boomerang, Pistol});
      slots.WeaponUltimate =
          Choose(random, {Minigun, Hammer, BubbleGun, HeatRay, RocketLauncher, FoamBlaster});
      slots.Perks = {Choose(random, {Bait, Freeze})};
      slots.Perks.push_back(Choose(random, {Ink, items::Magnet, items::Wall}));
    });
    DesktopMatch match(seed, random);
    Onlooker onlooker(match.Stage);
    match.Play([&] { onlooker.Look(); });
    // Nearly everything does it a few times. Zombies on a narrow path do it up to 22 times, and hardly sway.
    for (const auto& [what, moments] : onlooker.Flicker)
      EXPECT_LT(moments.size(), 25u) << what << " goes to and fro, for example "
                                     << moments[moments.size() / 2] << ". SEED=" << seed
                                     << " repeats this match.";
  }
}

}  // namespace
}  // namespace kelpo
