#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "match/PhysicsWorld.h"
#include "match/fixtures/Garden.h"
#include "sessions/CollapseEvents.h"

namespace kelpo::garden {
namespace {

using testing::ElementsAre;

// A class that the other side doesn't know.
class Owl final : public Entity {
 public:
  Property<Vector2> Position{this, "Position", Replicated};
};

// Calls `makeChanges` and returns its events as texts, after CollapseEvents.
std::vector<std::string> CollapsedEvents(TestGarden& garden, const std::function<void()>& makeChanges) {
  const int before = garden.Dispatcher.Log.LastEventNumber;
  makeChanges();
  std::vector<AnyNetEvent> events = garden.Dispatcher.Log.Since(before);
  CollapseEvents(events);
  std::vector<std::string> texts;
  for (const AnyNetEvent& event : events) texts.push_back(ToString(event));
  return texts;
}

TEST(CollapseEvents, MergesSuccessiveChangesOfAVector) {
  TestGarden garden;
  auto& a = garden.Add<Firefly>();
  auto& b = garden.Add<Firefly>();
  const auto move = [&](float x) {
    a.Position = {x, 0};
    b.Position = {x, 1};
    b.Brightness = x;
  };
  EXPECT_THAT(CollapsedEvents(garden, [&] { move(1), move(2), move(3); }),
              ElementsAre("FieldChangedNetEvent[Firefly id:4]: [Firefly.Brightness (Single)] 0->1",
                          "FieldChangedNetEvent[Firefly id:4]: [Firefly.Brightness (Single)] 1->2",
                          "FieldChangedNetEvent[Firefly id:2]: [Firefly.Position (Vector2)] (0, 0)->(3, 0)",
                          "FieldChangedNetEvent[Firefly id:4]: [Firefly.Position (Vector2)] (0, 0)->(3, 1)",
                          "FieldChangedNetEvent[Firefly id:4]: [Firefly.Brightness (Single)] 2->3"));
}

TEST(CollapseEvents, MergesNothingAcrossOtherEvents) {
  TestGarden garden;
  auto& lantern = garden.Add<Lantern>();
  const auto events = CollapsedEvents(garden, [&] {
    lantern.Position = {1, 0};
    lantern.Flared.Call(7);
    lantern.Position = {2, 0};
    lantern.Position = {3, 0};
  });
  EXPECT_EQ(events.size(), 3u);
}

// The other side itself creates the lantern's timer, its list and the singletons that it links to. The owl's
// class is unknown there.
TEST(CollapseEvents, OmitsWhatTheOtherSideCreatesOrDoesNotKnow) {
  TestGarden garden;
  Types().Add<Owl>("Garden.Owl");
  garden.Add<Lantern>();
  EXPECT_THAT(CollapsedEvents(garden, [&] { garden.Add<Lantern>(); }),
              ElementsAre("ContainerNetEvent[]: [Activate] Lantern[6 // NP: [0] ",
                          "CollectionItemNetEvent[MAll<Lantern> id:5]: [Added] -3[0] {null:Lantern id:6}",
                          "ContainerNetEvent[]: [Create] Lantern[6 // NP: [0] "));
  EXPECT_THAT(CollapsedEvents(garden, [&] { garden.Add<Owl>().Position = {1, 1}; }), ElementsAre());
}

}  // namespace
}  // namespace kelpo::garden
