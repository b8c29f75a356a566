#include <gmock/gmock.h>

#include <cmath>
#include <tuple>

#include "foundation/Object.h"
#include "foundation/Rnd.h"
#include "physics/QuibWorld.h"
#include "physics/TesselPhysicsException.h"
#include "physics/fixtures/TestWorld.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

TEST(QuibAABB, SweptCoversTheWholeMovement) {
  const QuibAABB swept = QuibAABB{1, 0, 0, 1}.Swept({2, -3});
  EXPECT_EQ(std::tuple(swept.Top, swept.Bottom, swept.Left, swept.Right), std::tuple(1, -3, 0, 3));
}

TEST(QuibWorld, MovesBodiesWithDamping) {
  TestWorld world(0, 0.5f);
  QuibBody& body = world.Circle({0, 0}, 1, {4, 0});
  world.Update();
  EXPECT_TRUE(body.Position().Equals({0.2f, 0}));
  body.Disable();
  world.Update();
  EXPECT_TRUE(body.Position().Equals({0.2f, 0}));
}

TEST(QuibWorld, SeparatesOverlappingBodies) {
  TestWorld world;
  const std::pair<QuibBody*, QuibBody*> pairs[] = {
      {&world.Circle({0, 0}, 0.5f), &world.Circle({0.9f, 0}, 0.5f)},
      {&world.Circle({0, 9}, 0.5f), &world.Box({0.9f, 9}, 1)},
      {&world.Box({0, 18}, 1), &world.Box({0.9f, 18}, 1)},
      {&world.Circle({0, 27}, 0.5f), &world.Circle({0, 27}, 0.5f)},  // with the same centre
  };
  for (int i = 0; i < 20; ++i) world.Update();
  for (const auto& [a, b] : pairs) EXPECT_GE(b->Position().x - a->Position().x, 1);
}

TEST(QuibWorld, PushesBodiesOutOfStaticOnes) {
  struct Owner : Object {
  } owner;
  TestWorld world;
  world.Wall({0, 0}, 2).UserData = &owner;
  QuibBody& body = world.Circle({1.4f, 0}, 0.5f);
  EXPECT_FALSE(body.NearWithStatic());

  world.Update();
  EXPECT_NEAR(body.Position().x, 1.52f, 1e-5f);  // four steps of 0.03
  EXPECT_EQ(body.NearestStaticNormal, Vector2::Right);
  EXPECT_EQ(body.NearestStaticUserObject, &owner);
  EXPECT_TRUE(body.NearWithStatic());
  EXPECT_FALSE(body.NearWithStatic()) << "asking clears it";
}

TEST(QuibWorld, AFilterCanAllowTouchesWithoutCollisions) {
  TestWorld world;
  QuibBody& ghost = world.Circle({0, 0}, 0.5f);
  QuibBody& other = world.Circle({0.5f, 0}, 0.5f);
  int touches = 0;
  ghost.OnTouching = [&](QuibBody&, QuibBody& touched) { touches += &touched == &other; };
  ghost.CanCollideFilter = [](QuibBody&, QuibBody&) { return false; };
  world.Update();
  EXPECT_EQ(touches, 1);
  EXPECT_TRUE(other.Position().Equals({0.5f, 0}));

  other.CanTouchFilter = ghost.CanCollideFilter;
  world.Update();
  EXPECT_EQ(touches, 1);
}

// A small world whose bodies are changed at random. It records which bodies touch each other.
class BusyWorld final : public TestWorld {
 public:
  BusyWorld() {
    for (int i = 0; i < 40; ++i) Add();
  }

  std::vector<std::pair<std::int64_t, std::int64_t>> Touches;

  void MakeRandomChange() {
    const int index = _rnd.InsideInterval(0, int(_all.size()));
    QuibBody& body = *_all[index];
    const int action = _rnd.InsideInterval(0, body.IsStatic() ? 4 : 6);
    if (action == 0) {
      body.SetPosition(RandomPosition());
    } else if (action == 1) {
      RemoveBody(&body);
      AddBody(&body, body.Position());
    } else if (action == 2) {
      DestroyBody(&body);
      _all.erase(_all.begin() + index);
      Add();
    } else if (action == 3) {
      body.IsEnabled ? body.Disable() : body.Enable();
    } else if (action == 4) {
      body.IsSensor = !body.IsSensor;
    } else {
      body.SetLinearVelocity(_rnd.Value() < 0.5f ? Vector2() : RandomPosition());
    }
  }
  void WakeAll() {
    for (QuibBody* body : _all) {
      if (!body->IsStatic()) body->SetAngle(body->Angle());
    }
  }

 private:
  Vector2 RandomPosition() { return _rnd.InsideUnitBox() * 12; }
  void Add() {
    QuibBody& body = _rnd.Value() < 0.2f ? Wall(RandomPosition(), 1) : Circle(RandomPosition(), 0.4f);
    body.CollideWithDynamic = _rnd.Value() < 0.5f;
    body.NoticesDynamic = _rnd.Value() < 0.8f;
    body.CanTouchFilter = [](const QuibBody& a, const QuibBody& b) { return (a.Id() + b.Id()) % 4 != 0; };
    body.OnTouching = [this](const QuibBody& a, const QuibBody& b) { Touches.emplace_back(a.Id(), b.Id()); };
    _all.push_back(&body);
  }

  Rnd _rnd{7};
  std::vector<QuibBody*> _all;
};

TEST(QuibWorld, SleepingBodiesMissNoTouch) {
  BusyWorld world, alwaysAwake;
  for (int step = 0; step < 3000; ++step) {
    world.MakeRandomChange();
    alwaysAwake.MakeRandomChange();
    alwaysAwake.WakeAll();
    world.Update();
    alwaysAwake.Update();
    ASSERT_EQ(world.Touches.size(), alwaysAwake.Touches.size()) << "in step " << step;
  }
  EXPECT_GT(world.Touches.size(), 10'000u);
  EXPECT_EQ(world.Touches, alwaysAwake.Touches);
}

// A sensor checks for touches about every 0.05. Rounding makes the exact number depend on its position.
TEST(QuibWorld, MovesSensorsInSmallSteps) {
  for (const auto& [start, steps] : {std::pair{0.0f, 6}, {1.5f, 5}}) {
    TestWorld world;
    QuibBody& field = world.Circle({start, 0}, 2);
    QuibBody& sensor = world.Circle({start, 0}, 0.1f, {3, 0});
    sensor.IsSensor = sensor.IsSharedBody = true;
    sensor.CollideWithDynamic = false;
    int touches = 0;
    sensor.OnTouching = [&](QuibBody&, QuibBody& touched) { touches += &touched == &field; };
    world.Update(&sensor, true);
    EXPECT_EQ(touches, steps);
    EXPECT_FLOAT_EQ(sensor.Position().x, start + 0.3f);

    sensor.IsSharedBody = false;
    sensor.SetLinearVelocity({2.1f, 0});
    sensor.SetPosition({0, 0});
    field.SetPosition({0, 0});
    touches = 0;
    world.Update();
    EXPECT_EQ(touches, 5) << "four steps, and the final check of `field`, which isn't a sensor";
  }
}

TEST(QuibWorld, StopsSensorsAtStaticBodies) {
  TestWorld world;
  world.Wall({2, 0}, 2);
  QuibBody& sensor = world.Circle({0, 0}, 0.2f, {90, 0});  // fast enough to jump over the wall
  sensor.IsSensor = true;
  world.Update();
  EXPECT_NEAR(sensor.Position().x, 0.8f, 0.05f);
}

// Checking all of this way in steps of 0.05 would take hours.
TEST(QuibWorld, MovesSensorsAnyDistance) {
  TestWorld world;
  QuibBody& sensor = world.Circle({0, 0}, 0.2f, {1e9f, 0});
  sensor.IsSensor = true;
  world.Update();
  EXPECT_FLOAT_EQ(sensor.Position().x, 1e8f);
}

TEST(QuibWorld, StepsSharedBodiesSeparately) {
  TestLog log;
  TestWorld world;
  QuibBody& shared = world.Circle({0, 0}, 0.5f, {1, 0});
  QuibBody& other = world.Circle({5, 0}, 0.5f, {1, 0});
  shared.IsSharedBody = true;
  world.Update();
  EXPECT_EQ(shared.Position().x, 0);
  EXPECT_FLOAT_EQ(other.Position().x, 5.1f);
  world.Update(&shared, true);
  EXPECT_FLOAT_EQ(shared.Position().x, 0.1f);
  EXPECT_FLOAT_EQ(other.Position().x, 5.1f);

  world.Update(&other, true);
  EXPECT_FLOAT_EQ(other.Position().x, 5.1f);
  EXPECT_THAT(log.Lines(),
              ElementsAre(testing::HasSubstr("Updating static or not shared body, doing nothing")));
}

// A touch callback may destroy any body. Further callbacks for a destroyed body are dropped.
TEST(QuibWorld, DropsTouchesOfDestroyedBodies) {
  TestWorld world;
  std::vector<QuibBody*> bullets;
  int touches = 0;
  for (int i = 0; i < 3; ++i) {
    QuibBody& bullet = *bullets.emplace_back(&world.Circle({0, 0}, 0.5f));
    bullet.OnTouching = [&world, &bullets, &touches](QuibBody& self, QuibBody&) {
      ++touches;
      world.DestroyBody(&self);
      world.Circle({9, 9}, 1);  // uses the memory of the one just destroyed
      bullets.clear();
    };
  }
  world.Update();
  EXPECT_EQ(touches, 2) << "the third body has no other one left to touch";
  EXPECT_EQ(world.Bodies().size(), 3u);

  QuibBody& sensor = world.Circle({50, 0}, 0.5f, {5, 0});
  world.Circle({50, 0}, 0.5f);
  sensor.IsSensor = sensor.IsSharedBody = true;
  sensor.OnTouching = [&](QuibBody& self, QuibBody&) { world.DestroyBody(&self); };
  world.Update(&sensor, true);
  EXPECT_EQ(sensor.World(), nullptr);
}

// The world uses the memory of destroyed bodies again.
TEST(QuibWorld, NewBodiesInheritNothingFromDestroyedOnes) {
  TestWorld world;
  QuibBody& first = world.Circle({0, 0}, 1, {5, 5});
  first.CanTouchFilter = first.CanCollideFilter = [](const QuibBody&, const QuibBody&) { return false; };
  first.IsSensor = first.IsSharedBody = true;
  first.IsEnabled = first.CollideWithDynamic = first.NoticesDynamic = false;
  world.DestroyBody(&first);

  QuibBody& second = world.Circle({0, 0}, 1);
  EXPECT_EQ(&second, &first);
  int touches = 0;
  second.OnTouching = [&touches](QuibBody&, QuibBody&) { ++touches; };
  world.Circle({1, 0}, 1);
  for (int i = 0; i < 3; ++i) world.Update();
  EXPECT_GT(touches, 0);
  EXPECT_LT(second.Position().x, 0);
  EXPECT_EQ(second.Position().y, 0);
}

TEST(QuibWorld, RemovesAndReturnsBodies) {
  TestWorld world;
  QuibBody& wall = world.Wall({0, 0}, 2);
  wall.SetAngle(Mathf::PI / 4);
  const std::int64_t id = wall.Id();
  world.RemoveBody(&wall);
  EXPECT_TRUE(world.QueryPoint({0, 0}).empty());

  world.AddBody(&wall, {7, 0});
  EXPECT_NE(wall.Id(), id);
  EXPECT_THAT(world.QueryPoint({8.3f, 0}), ElementsAre(&wall)) << "its corner still points right";
  EXPECT_TRUE(world.QueryPoint({7.9f, 0.9f}).empty());
}

TEST(QuibWorld, ABodyCanMoveToAnotherWorld) {
  TestWorld worlds[2];
  for (TestWorld& world : worlds) world.Wall({0, 0}, 2);
  QuibBody& body = worlds[0].Circle({1.4f, 0}, 0.5f);
  worlds[0].Update();
  EXPECT_TRUE(body.NearWithStatic());

  worlds[0].RemoveBody(&body);
  worlds[1].AddBody(&body, {1.4f, 0});
  worlds[1].Update();
  EXPECT_TRUE(body.NearWithStatic());
}

TEST(QuibWorld, RejectsInvalidBodies) {
  TestWorld world;
  EXPECT_THROW(world.CreateDynamicBody({}, 0, {}), std::logic_error);
  EXPECT_THROW(world.CreateDynamicBody({}, 0, {world.CreatePolygonBodySpace(std::vector<Vector2>(3))}),
               TesselPhysicsException);
  EXPECT_TRUE(world.Bodies().empty());

  QuibBody& body = world.Circle({0, 0}, 1, {1, 2});
  EXPECT_THROW(body.SetLinearVelocity({NAN, 0}), TesselPhysicsException);
  EXPECT_EQ(body.LinearVelocity(), (Vector2{1, 2}));
}

TEST(QuibWorld, CastsRays) {
  TestWorld world;
  QuibBody& far = world.Wall({6, 0}, 2);
  QuibBody& near = world.Circle({3, 0}, 0.5f);
  const QuibRayCast ray({0, 0}, Vector2{10, 0});
  EXPECT_THAT(world.RayCast(ray), ElementsAre(&far, &near)) << "static bodies come first";
  EXPECT_THAT(world.RayCast(ray, 1), ElementsAre(&far));
  EXPECT_THAT(world.RayCast(ray, -1, QuibWorld::FilterStatic), ElementsAre(&near));

  QuibRayResult hit;
  EXPECT_TRUE(world.RayCastOne(ray, hit));
  EXPECT_EQ(hit.Body(), &near);
  EXPECT_FLOAT_EQ(hit.Distance, 2.5f);
  EXPECT_EQ(hit.Normal, Vector2::Left);

  hit.Reset();
  EXPECT_TRUE(world.RayCastOne(ray, hit, QuibWorld::FilterExcept(&near)));
  EXPECT_EQ(hit.ComputePoint(ray), (Vector2{5, 0}));

  hit.Reset();
  EXPECT_TRUE(world.CircleCast({{0, 1.4f}, Vector2{10, 1.4f}}, 0.5f, hit)) << "it brushes the wall's corner";
  EXPECT_EQ(hit.Body(), &far);
  EXPECT_NEAR(hit.Distance, 4.7f, 1e-5f);

  hit.Reset();
  EXPECT_TRUE(world.RayCastOne({{6, 0}, Vector2{6, 9}}, hit));
  EXPECT_TRUE(hit.IsContained());
  hit.Reset();
  EXPECT_FALSE(world.RayCastOne({{8, -9}, Vector2{8, 9}}, hit));
  EXPECT_FALSE(world.RayCastOne(ray, hit, QuibWorld::FilterAll));
}

TEST(QuibWorld, AnswersQueriesForEarlierTicks) {
  TestWorld world(3);
  QuibBody& body = world.Circle({0, 0}, 0.2f, {10, 0});
  for (int i = 0; i < 5; ++i) world.Update();  // from 0 to 5, the last three steps remembered
  EXPECT_THAT(world.QueryPoint({5, 0}), ElementsAre(&body));
  EXPECT_THAT(world.QueryPoint({3, 0}, {}, 2), ElementsAre(&body));
  EXPECT_TRUE(world.QueryPoint({3, 0}).empty());
  EXPECT_THROW(world.QueryPoint({3, 0}, {}, -1), std::out_of_range);

  Vector2 position, facing;
  EXPECT_TRUE(body.TryGetSpace(3, position, facing));
  EXPECT_NEAR(position.x, 2, 1e-5f);
  EXPECT_FALSE(body.TryGetSpace(4, position, facing));
  EXPECT_NEAR(position.x, 2, 1e-5f) << "the oldest stored state";
}

TEST(QuibWorld, ExplosionsHitOnlyVisibleBodies) {
  TestWorld world;
  QuibBody& seen = world.Circle({0, 3}, 0.5f);
  world.Circle({3, 0}, 0.5f);
  world.Wall({1.5f, 0}, 1);
  float weight = 0;
  world.PerformExplosion(
      {0, 0}, 5,
      [&](const QuibRayCast&, const QuibRayResult& hit, float rayWeight) {
        EXPECT_EQ(hit.Body(), &seen);
        weight += rayWeight;
      },
      QuibWorld::FilterStatic, QuibWorld::FilterDynamic, 0, 64);
  EXPECT_NEAR(weight, 0.05f, 0.02f);  // the part of the circle that it covers
}

TEST(QuibWorld, AFailedStepLeavesNoContacts) {
  TestWorld world;
  QuibBody& a = world.Circle({0, 0}, 0.5f);
  QuibBody& b = world.Circle({0.9f, 0}, 0.5f);
  QuibBody& trap = world.Circle({1.8f, 0}, 0.5f);
  trap.CanCollideFilter = [](QuibBody&, QuibBody&) -> bool { throw std::runtime_error("trap"); };
  EXPECT_THROW(world.Update(), std::runtime_error);
  world.DestroyBody(&trap);
  a.SetPosition({-9, 0});
  world.Update();
  EXPECT_EQ(a.LinearVelocity(), Vector2::Zero);
  EXPECT_EQ(b.LinearVelocity(), Vector2::Zero);
}

}  // namespace
}  // namespace kelpo
