#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/Rnd.h"
#include "foundation/Vector2Extention.h"
#include "match/SharedBodyAspect.h"
#include "match/level/Match.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "physics/QuibBody.h"
#include "sessions/fixtures/OnlineMatch.h"

namespace kelpo {
namespace {

// A level without enemies, and a player 200 ms away from it.
struct PredictionTest : testing::Test {
  PredictionTest() {
    Client.Delay = 200ms;
    auto& resolver = *Here.PredictionResolver;
    resolver.OnMismatch = [this, correct = resolver.OnMismatch](const auto& server, const auto& later) {
      ++Corrections;
      correct(server, later);
    };
    There.SpawnAt({0, 0});
  }

  // Walks in another direction every second, and says how often he was led along an obstacle.
  int WalkAbout(int seconds) {
    int led = 0;
    for (int tick = 0; tick < 10 * seconds; ++tick) {
      if (tick % 10 == 0)
        Stick.WalkAxis = Vector2Extention::DegreeToVector2(Chance.InsideInterval(0.0f, 360.0f));
      Online.Tick();
      if (Vector2::Distance(Stick.WalkAxis, Stick.WalkAxisToSend) > 0.1f) ++led;
    }
    return led;
  }
  // Stands still until both sides know all.
  float DistanceAtRest() {
    Stick.WalkAxis = {};
    for (int i = 0; i < 10; ++i) Online.Tick();
    return Vector2::Distance(Here.Position, There.Position);
  }

  OnlineMatch Online;
  Match& Level = Online.Server.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& There = Online.Server.Join(7);
  OnlineMatch::Guest& Client = Online.Join(7);
  Player& Here = (Online.SendState(Client), Client.Own(There));
  Input& Stick = *Here.Profile->Input;
  int Corrections = 0;
  Rnd Chance{1};
};

TEST_F(PredictionTest, WhoWalksAlongObstaclesIsNeverCorrected) {
  EXPECT_GT(WalkAbout(60), 100);
  EXPECT_EQ(Corrections, 0);
  EXPECT_LT(DistanceAtRest(), 0.001f);
}

TEST_F(PredictionTest, WhoIsShovedAgreesAgainAsSoonAsHeKnows) {
  Online.Run(1s);
  QuibBody& body = *There.SharedBodyAspect->Body;
  body.SetPosition(body.Position() + Vector2{0.3137f, 0.2141f});
  Stick.WalkAxis = {0.5f, 0.5f};
  Online.Run(2s);
  EXPECT_EQ(Corrections, 1);
  EXPECT_LT(DistanceAtRest(), 0.015f);  // a hundredth on each axis
}

}  // namespace
}  // namespace kelpo
