#include <gtest/gtest.h>

#include <bit>
#include <cstdint>

#include "foundation/Rnd.h"
#include "physics/fixtures/TestWorld.h"

namespace kelpo {
namespace {

// Client and server must agree on every position to the last bit, whatever compiler and options built them.
// When this hash changes, so did the physics, and old clients no longer predict what new servers do.
TEST(Determinism, AScriptedRunEndsInTheSameState) {
  Rnd rnd(11);
  TestWorld world(10, 0.999f);
  for (int i = 0; i < 60; ++i) {
    const float size = 1 + rnd.Value();
    world.Wall(rnd.InsideUnitBox() * 30, size);
  }
  std::vector<QuibBody*> bodies;
  for (int i = 0; i < 40; ++i) {
    const Vector2 position = rnd.InsideUnitBox() * 25;
    bodies.push_back(i % 3 == 0 ? &world.Box(position, 0.7f) : &world.Circle(position, 0.4f));
    bodies.back()->IsSensor = i % 10 == 0;
    bodies.back()->IsSharedBody = i % 4 == 0;
  }

  for (int step = 0; step < 2000; ++step) {
    QuibBody* steered = rnd.GetAny(bodies);
    steered->SetLinearVelocity((rnd.InsideUnitBox() * 25 - steered->Position()).Normalized() * 5);
    if (step % 100 == 0) steered->SetPosition(rnd.InsideUnitBox() * 25);
    for (QuibBody* body : bodies) {
      if (body->IsSharedBody) world.Update(body, step % 2 == 0);
    }
    world.Update();
  }

  std::uint64_t hash = 14695981039346656037u;
  for (const QuibBody* body : bodies) {
    for (const Vector2 v : {body->Position(), body->LinearVelocity()}) {
      hash = (hash ^ std::bit_cast<std::uint64_t>(v)) * 1099511628211u;
    }
  }
  EXPECT_EQ(hash, 12890045999692040542u);
}

}  // namespace
}  // namespace kelpo
