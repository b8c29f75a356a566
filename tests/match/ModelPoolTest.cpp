#include <gtest/gtest.h>

#include "entities/WireName.h"
#include "match/fixtures/Garden.h"

namespace kelpo::garden {
namespace {

struct ModelPoolTest : testing::Test {
  Firefly& TakeFirefly(float brightness) {
    return Pool.GetOrCreate([&](Firefly& it) { it.Brightness = brightness; });
  }

  TestGarden Match;
  ModelPool<Firefly>& Pool = Match.Add<ModelPool<Firefly>>();
};

TEST_F(ModelPoolTest, ReusesReturnedEntities) {
  Firefly& first = TakeFirefly(1);
  EXPECT_EQ(first.Incarnation, 1);
  first.Die();
  first.Die();
  Pool.Return(first);  // no effect: it is already in the pool

  Firefly& second = TakeFirefly(2);
  EXPECT_EQ(&second, &first);
  EXPECT_EQ(second.Brightness, 2);
  EXPECT_EQ(second.Incarnation, 2);
  EXPECT_NE(&TakeFirefly(3), &first);
}

TEST_F(ModelPoolTest, ReturnsOnlyMatchingEntities) {
  Pool.WarmUp([](Firefly& it) { it.Position = {1, 0}; });
  const auto isAt = [](float x) { return [x](const Firefly& it) { return it.Position().x == x; }; };

  EXPECT_EQ(Pool.Get<Firefly>(isAt(2)), nullptr);
  Firefly& made = Pool.GetOrCreate(isAt(2), [](Firefly& it) { it.Position = {2, 0}; });
  Firefly* const waiting = Pool.Get<Firefly>(isAt(1));
  ASSERT_NE(waiting, nullptr);
  EXPECT_NE(waiting, &made);
  EXPECT_EQ(waiting->Incarnation, 0);  // never was in the game
  EXPECT_EQ(Pool.Get<Firefly>(isAt(1)), nullptr);
}

TEST_F(ModelPoolTest, RejectsForeignEntitiesAndSkipsDestroyedOnes) {
  Firefly& free = Match.Add<Firefly>();
  EXPECT_THROW(Pool.Return(free), std::invalid_argument);
  free.Die();
  EXPECT_TRUE(free.IsDestroyed());

  Firefly& pooled = TakeFirefly(1);
  pooled.Die();
  pooled.DestroySelf();
  EXPECT_NE(&TakeFirefly(1), &pooled);
}

TEST_F(ModelPoolTest, CleanupDestroysAllReturnedEntities) {
  for (int i = 0; i < 3; ++i) TakeFirefly(1);
  Pool.ReturnAll();
  Pool.Cleanup();
  EXPECT_TRUE(Match.Domain.All<Firefly>().empty());
}

// Sends its partner back to the pool when it ends.
class Twin final : public Entity, public IPoolable<Twin>, public IManagedLifetime {
 public:
  Property<ModelPool<Twin>*> Pool{this, "Pool"};
  Twin* Partner = nullptr;

  void OnStart() override {}
  void OnFinish() override {
    if (Partner != nullptr) Pool->Return(*Partner);
  }
  void OnReturningToGame() override {}
  void OnReturningToPool() override {}
};

TEST_F(ModelPoolTest, EntitiesMayReturnOthersDuringCleanup) {
  Types().Add<Twin>("Garden.Twin");
  AddGenericTypes<ModelPool<Twin>>();
  auto& pool = Match.Add<ModelPool<Twin>>();
  std::vector<Twin*> twins;
  for (int i = 0; i < 10; ++i) twins.push_back(&pool.GetOrCreate([](Twin&) {}));
  for (int i = 0; i < 5; ++i) twins[i]->Partner = twins[i + 5];
  for (int i = 0; i < 5; ++i) pool.Return(*twins[i]);
  pool.Cleanup();
  EXPECT_TRUE(Match.Domain.All<Twin>().empty());
}

}  // namespace
}  // namespace kelpo::garden
