#include <gtest/gtest.h>

#include <thread>

#include "match/level/Match.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "sessions/fixtures/OnlineMatch.h"

namespace kelpo {
namespace {

// A match with a player who runs and shoots, and a client who joins late.
void Play(int id) {
  OnlineMatch online;
  Match& match = online.Server.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& player = online.Server.Join(id);
  OnlineMatch::Client& client = online.Join(id);
  online.SendState(client);
  match.StartMatch();
  online.Run(5s);
  Input& controls = *client.CopyOf(player).Profile->Input;
  controls.WalkAxis = {1, 0};
  controls.IsAutoAimHeld = true;
  online.Run(10s);
  OnlineMatch::Client& late = online.Join(id + 1);
  online.SendState(late);
  online.Run(1s);
  EXPECT_EQ(online.DifferenceTo(late), "");
}

// The game and its own server run on different threads. Types are registered at start-up, but any thread may
// be the first to use one, which computes its description. The test finds most when it is built with the
// preset `threads`.
TEST(Threads, WorldsOnSeveralThreadsShareNothing) {
  TestMatch();
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) threads.emplace_back([i] { Play(1 + 10 * i); });
  for (auto& thread : threads) thread.join();
}

}  // namespace
}  // namespace kelpo
