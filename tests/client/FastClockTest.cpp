#include "client/fixtures/SelfPlayer.h"
#include "match/level/Match.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "scenarios/ScenarioTypes.h"
#include "server/fixtures/ServerTest.h"

namespace kelpo {
namespace {

using FastClockTest = ServerTest;

// The player's clock runs at double speed. The figure must not walk faster, and must still react at once.
TEST_F(FastClockTest, DoesNotSpeedUpThePlayer) {
  RegisterScenarioTypes();
  TestClock playersClock;
  SelfPlayer anna("Anna", playersClock, _network.MakeClient);
  anna.IsSteeredByTest = true;
  const auto frame = [&] {
    _clock.Pass(20ms);
    playersClock.Pass(40ms);
    _server->Run({});
    anna.Stage.RunFrame(40ms);
  };
  const auto player = [&]() -> kelpo::Player* {
    const MatchHost* match = _server->Matches.FindByPlayer(anna.Client.User.UserId);
    if (match == nullptr || match->World().Domain.Get<Match>()->State != MatchState::InProgress)
      return nullptr;
    for (auto* it : match->World().Domain.All<kelpo::Player>()) {
      if (it->NetPlayerOwner() > 0 && !it->IsDead) return it;
    }
    return nullptr;
  };
  while (player() == nullptr) frame();
  for (int i = 0; i < 50; ++i) frame();

  const auto profiles = anna.Match()->Core.Domain.All<Profile>();
  Input& controls = *(*std::ranges::find_if(profiles, &Profile::IsCurrent))->Input;
  // How far the player walks in a second.
  const auto go = [&](Vector2 way) {
    controls.WalkAxis = way;
    for (int i = 0; i < 15; ++i) frame();
    const Vector2 start = player()->ServerPosition();
    for (int i = 0; i < 50; ++i) frame();
    return Vector2::Distance(start, player()->ServerPosition());
  };
  const float way = go({player()->ServerPosition().x < 0 ? 1.0f : -1.0f, 0});
  EXPECT_GT(way, 1);
  EXPECT_LT(way, player()->Profile->MoveSpeed() + 0.1f);
  EXPECT_EQ(go({}), 0);
}

}  // namespace
}  // namespace kelpo
