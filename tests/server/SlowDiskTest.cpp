#include <utility>

#include "protocol/Form.h"
#include "server/fixtures/ServerTest.h"

namespace kelpo {
namespace {

using testing::HasSubstr;
using testing::Not;
using testing::SizeIs;

// A server whose disk can be so slow that nothing is stored until the test goes on.
class SlowDiskTest : public ServerTest {
 protected:
  void HoldDisk() {
    _network.Background = [this](auto work, auto done) {
      _job = [=] {
        work();
        done();
      };
    };
  }
  void ReleaseDisk() {
    _network.Background = nullptr;
    if (_job) std::exchange(_job, nullptr)();
    Run({});
  }
  void Rename(RawClient& player, const std::string& name) {
    player.Send(With(&ChangeNameOperationRequest::Name, name));
  }
  void StartMatch(RawClient& player) {
    player.Join(RoomTypeCode::MatchMaking);
    Run(12s);
    player.Join(RoomTypeCode::PVP);
  }

  const ShortMatches _shortMatches;

 private:
  std::function<void()> _job;
};

TEST_F(SlowDiskTest, AnswersWhenTheChangeIsStored) {
  const auto anna = Player("Anna"), bobby = Player("Bobby");
  HoldDisk();
  Rename(*anna, "Annabel");
  anna->Send(GetProfileRequest());
  anna->Send(PingDtoA2A());
  Rename(*bobby, "Annabel");
  bobby->Send(CC_HandChestC2S());
  Run(1s);
  EXPECT_EQ(anna->TakeMessages(), "PingDtoA2A") << "only the ping is answered";
  EXPECT_EQ(bobby->TakeMessages(), "");
  ReleaseDisk();
  EXPECT_EQ(anna->TakeMessages(), "GetProfileResponse ChangeNameOperationResponse GetProfileResponse");
  EXPECT_EQ(anna->Profile().Name, "Annabel");
  EXPECT_EQ(bobby->TakeMessages(), "GetProfileResponse ChangeNameOperationResponse GetProfileResponse");
  EXPECT_EQ(bobby->Last<ChangeNameOperationResponse>().Status, ChangeNameStatus::ServerError);
  EXPECT_EQ(bobby->Profile().Name, "Bobby");
}

TEST_F(SlowDiskTest, LoginsWaitButFloodsEnd) {
  const auto mallory = Player("Mallory");
  RawClient anna(_network.MakeClient);
  HoldDisk();
  anna.LogIn("anna's phone");
  for (int i = 0; i < 9; ++i) Rename(*mallory, std::string(60'000, 'm'));
  Run(15s);
  EXPECT_TRUE(anna.IsConnected());
  EXPECT_FALSE(mallory->IsConnected());
  ReleaseDisk();
  EXPECT_EQ(anna.Last<AuthResponse>().Code, StatusCode::Ok);
}

// The connection ends while the registration or a change is on its way to the disk.
TEST_F(SlowDiskTest, TheNextLoginFindsChangesThatWereUnderWay) {
  auto anna = std::make_unique<RawClient>(_network.MakeClient);
  anna->LogIn("anna's phone");
  anna->Join(RoomTypeCode::Null);
  Run({});
  HoldDisk();
  anna->Send(With(&CreateProfileRequest::UserName, "Anna"));
  Run({});
  anna = nullptr;
  RawClient bobby(_network.MakeClient), again(_network.MakeClient), third(_network.MakeClient);
  bobby.LogIn("bobby's phone");
  again.LogIn("anna's phone");
  again.Join(RoomTypeCode::Null);
  Run({});
  ReleaseDisk();
  EXPECT_EQ(again.Last<AuthResponse>().UserId, 1);
  EXPECT_EQ(bobby.Last<AuthResponse>().UserId, 2);
  EXPECT_EQ(again.Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Tutorial);

  again.Join(RoomTypeCode::Meta);
  Run({});
  HoldDisk();
  Rename(again, "Annabel");
  Rename(again, "Annabella");
  Run({});
  third.LogIn("anna's phone");
  third.Join(RoomTypeCode::Null);
  third.Send(GetProfileRequest());
  Run({});
  EXPECT_EQ(third.TakeMessages(), "");
  ReleaseDisk();
  EXPECT_FALSE(again.IsConnected());
  EXPECT_EQ(third.Profile(), Stored(1));
  EXPECT_NE(third.Profile().Name, "Anna");
}

TEST_F(SlowDiskTest, MatchesGoOnAndArePaidLater) {
  const auto anna = Player("Anna");
  StartMatch(*anna);
  HoldDisk();
  Play({anna.get()}, 30s);
  const std::string heard = anna->TakeMessages();
  EXPECT_THAT(heard, HasSubstr("StateMsg EventsMsg EventsMsg"));
  EXPECT_THAT(heard, Not(HasSubstr("MatchResultsResponse"))) << "results before the reward is stored";
  ReleaseDisk();
  ASSERT_THAT(anna->Last<MatchResultsResponse>().Results, SizeIs(4));
  const UserProfileEntry paid = Stored(1);
  EXPECT_GT(paid.Resources.ValueOr(ResourceType::Experience, 0), 0);

  // When the server ends, it stores what it hasn't stored yet.
  StartMatch(*anna);
  HoldDisk();
  Play({anna.get()}, 30s);
  Restart();
  _network.Background = nullptr;
  EXPECT_NE(Stored(1), paid);
}

TEST_F(SlowDiskTest, LateResultsDontEndTheNextMatch) {
  const auto anna = Player("Anna");
  StartMatch(*anna);
  HoldDisk();
  Play({anna.get()}, 30s);
  StartMatch(*anna);
  Play({anna.get()}, 5s);
  ReleaseDisk();
  EXPECT_THAT(anna->TakeMessages(), Not(HasSubstr("MatchResultsResponse")));
  EXPECT_GT(Stored(1).Resources.ValueOr(ResourceType::Experience, 0), 0);
}

}  // namespace
}  // namespace kelpo
