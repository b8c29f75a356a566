#include <fmt/format.h>
#include <gmock/gmock.h>

#include <ranges>

#include "client/fixtures/SelfPlayer.h"
#include "match/TimersService.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "scenarios/ScenarioTypes.h"
#include "server/fixtures/ServerTest.h"

namespace kelpo {
namespace {

struct Quality {
  const char* Name;
  TimeSpan Delay;   // each way
  TimeSpan Jitter;  // added at random, up to this
  TimeSpan Pause;   // at the end of each period, nothing gets through for so long
  TimeSpan Period = 10s;
};

// A player on a bad network plays on the game server against bots.
class BadNetworkTest : public ServerTest, public testing::WithParamInterface<Quality> {
 protected:
  BadNetworkTest() {
    RegisterScenarioTypes();
    _network.Clock = &_clock;
    _network.Usual->Delay = [this, quality = GetParam()] {
      const TimeSpan left = quality.Period - _clock.Now().time_since_epoch() % quality.Period;
      return quality.Delay + TimeSpan(_chance.NextBelow(quality.Jitter.count() + 1)) +
             (left <= quality.Pause ? left : TimeSpan());
    };
  }

  void Frame() {
    _clock.Pass(20ms);
    _server->Run({});
    _anna.Stage.RunFrame(20ms);
  }

  // The player in the client's world; null until the client has received it.
  kelpo::Player* Own() const {
    if (_anna.Match() == nullptr) return nullptr;
    const auto players = _anna.Match()->Core.Domain.All<kelpo::Player>();
    const auto found = std::ranges::find_if(players, [](const auto* it) { return it->Profile->IsCurrent(); });
    return found == players.end() ? nullptr : *found;
  }

  // What others do to the player, and the walls that they build: the client can't predict these.
  using ExternalEffects = std::tuple<std::vector<const void*>, bool, int>;
  ExternalEffects CurrentEffects() const {
    const kelpo::Player& player = *Own();
    std::vector<const void*> effects;
    for (const auto* effect : *player.StatusEffectHolder->StatusEffects) effects.push_back(effect);
    for (const auto* wall : _anna.Match()->Core.Domain.All<Wall>()) effects.push_back(wall);
    return {effects, player.IsDead(), player.Incarnation()};
  }
  // Records how far each correction by the server moves the player.
  void WatchCorrections() {
    kelpo::Player& player = *Own();
    auto& resolver = *player.PredictionResolver;
    resolver.OnMismatch = [&, correct = resolver.OnMismatch](const auto& server, const auto& predictions) {
      const Vector2 before = player.Position;
      CheckEffects();
      correct(server, predictions);
      const TimeSpan thereAndBack = 2 * (GetParam().Delay + GetParam().Jitter) + GetParam().Pause + 300ms;
      const bool isExpected = _clock.Now() - _lastEffect <= thereAndBack;
      (isExpected ? _expectedCorrections : _unexpectedCorrections)
          .push_back(Vector2::Distance(before, player.Position));
    };
  }

  // At one moment: the match's time on the client, how much later it is on the server, and how old the
  // player's input is that the server has applied last.
  struct Moment {
    DateTime Time;
    TimeSpan Known, Lateness, InputDelay;
  };
  void RecordMoment() {
    const MatchHost* there = _server->Matches.FindByPlayer(_anna.Client.User.UserId);
    if (there == nullptr) return;
    const TimeSpan known = _anna.Match()->Core.Domain.Get<TimersService>()->GameNow();
    const Input& own = *Own()->Profile->Input;
    const auto& steered = static_cast<const Input&>(
        there->World().Domain.GetById(own.Node->Id, *there->World().Domain.GetNetPlayer(0)));
    _moments.push_back({_clock.Now(), known, there->World().Domain.Get<TimersService>()->GameNow() - known,
                        (own.FrameIdx - steered.FrameIdx) * 100ms});
    CheckEffects();
  }
  void CheckEffects() {
    if (ExternalEffects effects = CurrentEffects(); effects != _effects) {
      _effects = std::move(effects);
      _lastEffect = _clock.Now();
    }
  }
  TimeSpan Median(TimeSpan Moment::* value) const {
    std::vector<TimeSpan> sorted;
    for (const Moment& moment : _moments) sorted.push_back(moment.*value);
    std::ranges::nth_element(sorted, sorted.begin() + std::ptrdiff_t(sorted.size() / 2));
    return sorted[sorted.size() / 2];
  }
  // How long after `start` the match is shown later than usual.
  TimeSpan TimeToSettle(DateTime start) const {
    const TimeSpan limit = Median(&Moment::Lateness) + 100ms;
    const auto settled = std::ranges::find_if(
        _moments, [&](const Moment& it) { return it.Time >= start && it.Lateness <= limit; });
    return settled == _moments.end() ? TimeSpan::max() : settled->Time - start;
  }
  TimeSpan LongestTimeToSettleAfterPause() const {
    TimeSpan longest{};
    const TimeSpan period = GetParam().Period;
    const DateTime first = _moments[0].Time - _moments[0].Time.time_since_epoch() % period + period;
    for (DateTime end = first; end + 1s < _moments.back().Time; end += period)
      longest = std::max(longest, TimeToSettle(end));
    return longest;
  }
  // How often the match's time jumped by more than one tick on the client.
  long Jumps() const {
    return std::ranges::count_if(std::views::iota(1u, _moments.size()), [&](std::size_t i) {
      return _moments[i].Known - _moments[i - 1].Known > 100ms;
    });
  }

  const ChangedPlayableSet _set{[](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = 120;
  }};
  Rnd _chance{1};
  SelfPlayer _anna{"Anna", _clock, _network.MakeClient};
  std::vector<Moment> _moments;
  ExternalEffects _effects;
  DateTime _lastEffect;
  std::vector<float> _expectedCorrections, _unexpectedCorrections;
};

// SEED=n plays another match.
TEST_P(BadNetworkTest, ThePlayerReactsAtOnce) {
  while (Own() == nullptr) Frame();
  WatchCorrections();
  for (; _anna.Results.empty(); Frame()) {
    ASSERT_TRUE(_anna.Client.Link.IsConnected());
    RecordMoment();
  }

  const auto furthest = [](const std::vector<float>& ways) {
    return ways.empty() ? 0 : std::ranges::max(ways);
  };
  const auto ms = [](TimeSpan time) { return time / 1ms; };
  fmt::print(
      "{}: the match is shown {} ms late, and input takes effect after {} ms; time jumped {} times in {} s; "
      "settled {} ms after joining, {} ms after a pause; {} corrections after effects by others, of up to "
      "{:.2f}, and {} other ones, of up to {:.2f}\n",
      GetParam().Name, ms(Median(&Moment::Lateness)), ms(Median(&Moment::InputDelay)), Jumps(),
      (_moments.back().Time - _moments[0].Time) / 1s, ms(TimeToSettle(_moments[0].Time)),
      ms(LongestTimeToSettleAfterPause()), _expectedCorrections.size(), furthest(_expectedCorrections),
      _unexpectedCorrections.size(), furthest(_unexpectedCorrections));
  const TimeSpan way = GetParam().Delay + GetParam().Jitter;
  EXPECT_LE(Median(&Moment::Lateness), way + 200ms);
  EXPECT_LE(Median(&Moment::InputDelay), way + 300ms);
  EXPECT_LE(TimeToSettle(_moments[0].Time), 1s);
  EXPECT_LE(LongestTimeToSettleAfterPause(), 1s);
  // After a longer pause, some of the player's input is dropped.
  if (GetParam().Pause <= 2s) {
    // Positions are sent as rounded hundredths. Seldom, this decides on which side of a corner the player
    // passes.
    EXPECT_LE(std::ranges::count_if(_unexpectedCorrections, [](float it) { return it > 0.2f; }), 1);
    EXPECT_LT(furthest(_unexpectedCorrections), 1);
  }
}

INSTANTIATE_TEST_SUITE_P(, BadNetworkTest,
                         testing::Values(Quality{"AtHome", 0ms, 0ms, 0ms},
                                         Quality{"Mobile", 50ms, 100ms, 0ms},
                                         Quality{"FarAway", 300ms, 0ms, 0ms},
                                         Quality{"OnATrain", 100ms, 100ms, 1s},
                                         Quality{"InTunnels", 100ms, 50ms, 4s},
                                         // TCP notices only after 13 s that a failure of 10 s is over.
                                         Quality{"NetworkFailure", 50ms, 0ms, 13s, 50s}),
                         [](const auto& quality) { return quality.param.Name; });

}  // namespace
}  // namespace kelpo
