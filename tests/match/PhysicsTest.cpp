#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/Polygon.h"
#include "match/PhysicsBodyToDebug.h"
#include "match/PhysicsHelpers.h"
#include "match/PhysicsWorld.h"
#include "match/SharedBodyAspect.h"
#include "match/fixtures/Garden.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

using garden::Firefly;
using testing::ElementsAre;

struct MatchPhysicsTest : testing::Test {
  garden::TestGarden Match;
  PhysicsWorld& Stepper = Match.Add<PhysicsWorld>();
};

TEST_F(MatchPhysicsTest, ABodyBelongsToItsActorAndMovesWithTheMatch) {
  auto& firefly = Match.Place<Firefly>({1, 2});
  QuibBody& body = *firefly.BodyAspect->Body;
  EXPECT_EQ(body.UserData, &firefly);
  EXPECT_EQ(body.Position(), Vector2(1, 2));
  EXPECT_THROW(firefly.BodyAspect->InitializeCircle(false, {}, 1), std::logic_error);

  body.SetLinearVelocity({1, 0});
  Match.Run(1s);
  EXPECT_NEAR(body.Position().x, 2, 0.01f);

  firefly.BodyAspect->Dispose();
  EXPECT_TRUE(Match.Physics().Bodies().empty());
  firefly.BodyAspect->Initialize(true, {5, 5}, Polygon::NewBox(1));
  EXPECT_TRUE(firefly.BodyAspect->Body->IsStatic());
}

TEST_F(MatchPhysicsTest, ASharedBodyMovesOnlyWhenItIsUpdated) {
  auto& shared = Match.Add<SharedBodyAspect>();
  shared.InitializeCircle(false, {0, 0}, 0.3f);
  shared.Body->SetLinearVelocity({1, 0});
  Match.Run(1s);
  EXPECT_EQ(shared.Body->Position(), Vector2(0, 0));
  Match.Physics().Update(shared.Body, false);
  EXPECT_NEAR(shared.Body->Position().x, 0.1f, 0.001f);

  Match.Container.Destroy(&Stepper);
  shared.Finish();  // the physics outlives the entity that steps it
  EXPECT_TRUE(Match.Physics().Bodies().empty());
}

TEST_F(MatchPhysicsTest, ARaycastFindsTheBodiesOnALine) {
  auto& near = Match.Place<Firefly>({1, 0});
  auto& far = Match.Place<Firefly>({3, 0});
  Match.Place<Firefly>({2, 1});
  Match.Place<Firefly>({6, 0});
  EXPECT_THAT(SimpleRaycast(Match.Physics(), {0, 0}, {5, 0}),
              ElementsAre(near.BodyAspect->Body, far.BodyAspect->Body));
}

TEST_F(MatchPhysicsTest, ACirclesPointsRunClockwise) {
  const Vector2 expected[] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
  EXPECT_THAT(CreateCirclePoly(1, 4), testing::ElementsAreArray(expected));
}

TEST_F(MatchPhysicsTest, CopiesDebuggedBodiesForClients) {
  auto& firefly = Match.Place<Firefly>({1, 2});
  Match.Place<Firefly>({5, 5});
  QuibBody& body = *firefly.BodyAspect->Body;
  body.SendDebugInfo = true;
  body.UserDebugInfo = "here";

  Stepper.ProcessDebugBodies();
  body.SetPosition({2, 2});
  Stepper.ProcessDebugBodies();
  ASSERT_EQ(Stepper.DebugBodies->Count(), 1);
  PhysicsBodyToDebug& shown = *(*Stepper.DebugBodies)[body.Id()];
  EXPECT_EQ(shown.DebugInfo(), "here");
  EXPECT_EQ((*shown.Shapes)[0], PhysicsBodyToDebug::Shape({{2, 2}, {0.1f, 0}}, true));

  body.SendDebugInfo = false;
  Stepper.ProcessDebugBodies();
  EXPECT_TRUE(Stepper.DebugBodies->IsEmpty());
  EXPECT_EQ(shown.Id, -1);
}

// The server runs many matches in one process.
TEST(BodyAspect, AMissingBodyIsAnErrorAndNoCrash) {
  const BodyAspect aspect;
  EXPECT_THROW(aspect.Body->SetLinearVelocity({}), NullReference);
}

}  // namespace
}  // namespace kelpo
