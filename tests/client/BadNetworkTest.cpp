#include <fmt/format.h>
#include <gmock/gmock.h>

#include "client/fixtures/SelfPlayer.h"
#include "match/TimersService.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "scenarios/ScenarioTypes.h"
#include "server/ServerTest.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

struct Quality {
  const char* Name;
  TimeSpan Delay;   // each way
  TimeSpan Jitter;  // up to so much more
  TimeSpan Pause;   // every ten seconds nothing gets through
};

// Somebody far away plays on our server, against its bots.
class BadNetworkTest : public ServerTest, public testing::WithParamInterface<Quality> {
 protected:
  BadNetworkTest() {
    RegisterScenarioTypes();
    _network.Clock = &_clock;
    _network.Delay = [this, quality = GetParam()] {
      const TimeSpan intoPause = _clock.Now().time_since_epoch() % 10s;
      return quality.Delay + TimeSpan(_chance.NextBelow(quality.Jitter.count() + 1)) +
             std::max(quality.Pause - intoPause, TimeSpan());
    };
  }

  void Frame() {
    _clock.Pass(20ms);
    _server->Run({});
    _anna.Stage.RunFrame(20ms);
  }
  // What the client knows of the match's time, and what the server does.
  TimeSpan Lateness() {
    const MatchHost* there = _server->Matches.Of(_anna.Client.User.UserId);
    return there->World().Domain.Get<TimersService>()->GameNow() -
           _anna.Match()->Core.Domain.Get<TimersService>()->GameNow();
  }
  // Notes how far her player is put aside each time that the server knows better.
  void Watch(kelpo::Player& player) {
    auto& resolver = *player.PredictionResolver;
    resolver.OnMismatch = [&, correct = resolver.OnMismatch](const auto& server, const auto& later) {
      const Vector2 before = player.Position;
      correct(server, later);
      const float distance = Vector2::Distance(before, player.Position);
      const bool isHisDeath = player.Health <= 0 || player.Health == player.MaxHealth();
      (isHisDeath ? _atDeath : _inLife).push_back(distance);
    };
  }

  const ChangedPlayableSet _set{[](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = Times(30);
  }};
  Rnd _chance{1};
  SelfPlayer _anna{"Anna", _clock, _network.MakeClient};
  std::vector<float> _inLife{0}, _atDeath{0};  // where he fell, and where he stands up again
};

// With LONG_RUN=6 a whole match.
TEST_P(BadNetworkTest, ThePlayerFeelsThatHePlays) {
  const auto own = [&]() -> kelpo::Player* {
    if (_anna.Match() == nullptr) return nullptr;
    const auto players = _anna.Match()->Core.Domain.All<kelpo::Player>();
    const auto found = std::ranges::find_if(players, [](const auto* it) { return it->Profile->IsCurrent(); });
    return found == players.end() ? nullptr : *found;
  };
  while (own() == nullptr) Frame();
  Watch(*own());
  std::vector<TimeSpan> lateness;
  for (; _anna.Results.empty(); Frame()) {
    if (_server->Matches.Of(_anna.Client.User.UserId) != nullptr) lateness.push_back(Lateness());
  }
  std::ranges::sort(lateness);
  const TimeSpan usual = lateness[lateness.size() / 2];
  fmt::print(
      "{}: corrected {} times in life, by up to {:.2f}, and {} times at death, by up to {:.2f}; {} late, at "
      "worst {}\n",
      GetParam().Name, _inLife.size() - 1, std::ranges::max(_inLife), _atDeath.size() - 1,
      std::ranges::max(_atDeath), ToText(usual), ToText(lateness.back()));
  EXPECT_LE(usual, GetParam().Delay + GetParam().Jitter + 200ms);
  EXPECT_LE(_inLife.size() - 1, 5u);  // what others do to him is news
}

INSTANTIATE_TEST_SUITE_P(, BadNetworkTest,
                         testing::Values(Quality{"AtHome", 0ms, 0ms, 0ms},
                                         Quality{"Mobile", 50ms, 100ms, 0ms},
                                         Quality{"FarAway", 300ms, 0ms, 0ms},
                                         Quality{"OnATrain", 100ms, 100ms, 1s}),
                         [](const auto& quality) { return quality.param.Name; });

}  // namespace
}  // namespace kelpo
