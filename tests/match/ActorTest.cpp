#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "match/fixtures/Garden.h"

namespace kelpo::garden {
namespace {

using testing::ElementsAre;

// Records the positions of all actors.
class Cat final : public Entity, public IListener {
 public:
  std::vector<float> Saw;

  void Rules(ListenerContext& context) override {
    context.For<Actor>()
        .On([](const Actor& actor) { return actor.Position; })
        .OfRuleName("Rule_Cat_1")
        .RunNewValue([this](Vector2 position) { Saw.push_back(position.x); });
  }
};

TEST(Actor, RulesFollowAnOverriddenPosition) {
  TestGarden garden;
  Types().Add<Cat>("Garden.Cat");
  auto& cat = garden.Add<Cat>();
  auto& firefly = garden.Add<Firefly>();
  auto& walker = garden.Add<Walker>();

  firefly.Position = {1, 0};
  walker.ServerPosition = {2, 0};
  walker.Position = {3, 0};  // no effect: it is computed from ServerPosition
  EXPECT_EQ(walker.Position(), Vector2(2, 0));
  EXPECT_THAT(cat.Saw, ElementsAre(1, 2));
}

TEST(Actor, DrawsTheSameNumbersOnBothSides) {
  TestGarden first;
  TestGarden second;
  second.Domain.RndSeed = first.Domain.RndSeed;
  first.Add<Firefly>();
  second.Add<Firefly>();
  auto& ofFirst = first.Add<Firefly>();
  auto& ofSecond = second.Add<Firefly>();
  EXPECT_EQ(ofFirst.Rnd->NextRaw(), ofSecond.Rnd->NextRaw());
  EXPECT_NE(ofFirst.Rnd->NextRaw(), first.Add<Firefly>().Rnd->NextRaw());
  EXPECT_EQ(first.Container.GetSingleton<Rnd>()->NextRaw(), Rnd(0).NextRaw());
}

}  // namespace
}  // namespace kelpo::garden
