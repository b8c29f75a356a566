#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "sessions/fixtures/TestSessions.h"
#include "support/TestLog.h"

namespace kelpo::garden {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// From the stick in one player's hand to the eyes of the other.
TEST(Sessions, WhatOnePlayerDoesTheOthersSee) {
  GardenParty party;
  auto& torch = party.Server.Add<Torch>([](Torch& it) { it.OwnerId = NetId{5}; });
  auto& walker = party.Server.Add<Walker>([&](Walker& it) { it.Torch = &torch; });
  auto& anna = party.Join(5);
  auto& bert = party.Join(6);
  party.Tick();

  anna.Own(torch).Axis = {0.5f, 0};
  anna.Own(torch).IsRaised = true;
  party.Tick();
  EXPECT_EQ(anna.Own(walker).Position(), Vector2(0.5f, 0));  // at once
  EXPECT_EQ(bert.Own(walker).Position(), Vector2(0, 0));
  party.Tick();
  EXPECT_EQ(walker.ServerPosition(), Vector2(0.5f, 0));
  EXPECT_EQ(bert.Own(walker).Position(), Vector2(0.5f, 0));
  EXPECT_TRUE(bert.Own(torch).IsRaised);
  EXPECT_FALSE(anna.Own(torch).IsRaised);  // the echo of what she did is no news to her
  party.Tick();
  EXPECT_FALSE(bert.Own(torch).IsRaised);
  EXPECT_EQ(party.DifferenceTo(bert), "");
}

}  // namespace
}  // namespace kelpo::garden
