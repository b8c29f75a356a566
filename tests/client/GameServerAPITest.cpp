#include "client/fixtures/ClientTest.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class GameServerAPITest : public ClientTest {
 protected:
  GameServerAPITest() { LogIn(); }
};

// Records its name with each schedule that it receives.
struct Listener {
  void OnSchedule(const ScheduleLocationS2C& schedule) {
    Heard.push_back(Name + std::to_string(schedule.CurrentScheduleIndex));
    if (Next) Next();
  }
  void OnScheduleAgain(const ScheduleLocationS2C&) { Heard.push_back(Name + " again"); }

  std::string Name;
  std::vector<std::string>& Heard;
  std::function<void()> Next = nullptr;
};

TEST_F(GameServerAPITest, CallsAllHandlers) {
  const TestLog log;
  std::vector<std::string> heard;
  Listener ada{"Ada", heard}, bob{"Bob", heard}, eve{"Eve", heard};
  const auto say = [&](int day) {
    heard.clear();
    _server.Send(With(&ScheduleLocationS2C::CurrentScheduleIndex, day));
    Run(40ms);
    return heard;
  };
  for (Listener* each : {&ada, &bob, &eve}) _client.Api.HandleMessage(each, &Listener::OnSchedule);
  EXPECT_THAT(say(1), ElementsAre("Ada1", "Bob1", "Eve1"));

  // A handler that throws doesn't stop the others. One that was removed meanwhile isn't called any more.
  ada.Next = [&] {
    _client.Api.RemoveAllHandlers(&bob);
    throw std::runtime_error("Ouch.");
  };
  EXPECT_THAT(say(2), ElementsAre("Ada2", "Eve2"));
  EXPECT_THAT(log.Lines(), Contains(HasSubstr("HandleMessage.Invoke [ScheduleLocationS2C] - error (Ouch.)")));

  _client.Api.HandleMessage(&eve, &Listener::OnScheduleAgain);
  ada.Next = [&] { _client.Api.HandleMessage(&bob, &Listener::OnSchedule); };
  EXPECT_THAT(say(3), ElementsAre("Ada3", "Eve again"));
  EXPECT_EQ(_client.Api.CurrentScheduleIndex, 1);

  _client.Api.RemoveAllHandlers(ScheduleLocationS2C::TypeId);
  EXPECT_THAT(say(4), IsEmpty());
}

TEST_F(GameServerAPITest, MatchesAnswersToRequests) {
  std::vector<std::string> heard;
  for (const char* request : {"first", "second"}) {
    _client.Api.HandleAnswer<ChangeNameOperationResponse>(
        this, [&heard, request](const ChangeNameOperationResponse&) { heard.push_back(request); });
  }
  for (int i = 0; i < 3; ++i) {
    _server.Send(ChangeNameOperationResponse());
    Run(20ms);
    EXPECT_EQ(heard.size(), std::min(i + 1, 2));
  }
  EXPECT_THAT(heard, ElementsAre("first", "second"));
}

TEST_F(GameServerAPITest, LogsMessagesThatCantBeSent) {
  const TestLog log;
  HeadlessClient alone(_clock, _network.MakeClient);
  alone.Client.Api.GetProfile();
  EXPECT_THAT(log.Lines(), Contains(HasSubstr("try send  message[GetProfileC2S]")));
}

}  // namespace
}  // namespace kelpo
