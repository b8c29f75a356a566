#include "client/fixtures/ClientTest.h"

namespace kelpo {
namespace {

class PingHandlerTest : public ClientTest {
 protected:
  PingHandlerTest() {
    LogIn();
    _server.On<PingDtoA2A>([this](const PingDtoA2A& ping) {
      if (ping.RequestId >= 0) _pings.push_back(ping.RequestId);  // the others only check the connection
    });
    _client.Ping.Initialize();
  }

  // Answers each ping so that the answer arrives `delay` after it. The network takes one frame of that.
  void RunWithDelay(TimeSpan time, TimeSpan delay) {
    for (TimeSpan passed{}; passed < time; passed += 500ms) {
      Run(delay - 20ms);
      for (const int id : std::exchange(_pings, {})) {
        _server.Send(With(&PingDtoA2A::RequestId, id));
      }
      Run(520ms - delay);
    }
  }

  PingHandler& _ping = _client.Ping;
  std::vector<int> _pings;
};

TEST_F(PingHandlerTest, AveragesFiveAnswers) {
  RunWithDelay(500ms, 100ms);
  EXPECT_EQ(_ping.PingValueMs(), 20);
  RunWithDelay(3s, 100ms);
  EXPECT_EQ(_ping.PingValueMs(), 100);
  EXPECT_FALSE(_ping.IsBadConnection);
}

TEST_F(PingHandlerTest, ASilentServerIsABadConnection) {
  RunWithDelay(3s, 100ms);
  Run(1100ms);
  EXPECT_TRUE(_ping.IsBadConnection);
  EXPECT_FALSE(_ping.IsCriticalPing);
  Run(5s);
  EXPECT_TRUE(_ping.IsCriticalPing);

  _ping.Dispose();
  EXPECT_FALSE(_ping.IsCriticalPing);
  EXPECT_EQ(_ping.PingValueMs(), 0);
  _pings.clear();
  _ping.Initialize();
  _ping.Initialize();
  Run(600ms);
  EXPECT_THAT(_pings, testing::ElementsAre(0, 1));
}

}  // namespace
}  // namespace kelpo
